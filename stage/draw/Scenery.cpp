#include "stage/draw/Scenery.h"

#include "stage/draw/DrawGroup.h"

#include <algorithm>
#include <cmath>
#include <compare>
#include <unordered_map>

namespace {

/// Where something belongs in its layer.
struct SortKey {
    int order;
    bool isGroup;      // what stands alone lies behind groups of the same order
    float depth;       // of a group: the higher it stands, the further away
    uint64_t groupAge; // the same for all members of a group
    int inner;
    uint64_t age;

    friend auto operator<=>(const SortKey&, const SortKey&) = default;
};

struct Entry {
    Visible* visible; // null once it has left
    const DrawGroup* group;
    SortKey key;
    bool isStale = true;           // its triangles are not those of now
    Triangles::Place from{}, to{}; // where they lie
};

bool IsBehind(const Entry& a, const Entry& b) { return a.key < b.key; }

std::unordered_map<const Object*, const DrawGroup*> groups;

/// The outermost group to which it belongs, or null.
const DrawGroup* GroupOf(const Visible& visible)
{
    const DrawGroup* group = nullptr;
    if (!groups.empty())
        for (const Object* at = &visible.object; at; at = at->Parent())
            if (const auto found = groups.find(at); found != groups.end() && found->second->layer == visible.layer)
                group = found->second;
    return group;
}

SortKey KeyOf(const Visible& visible, const DrawGroup* group)
{
    if (!group) return {visible.order, false, 0, visible.Age(), 0, visible.Age()};
    const float height = group->object.WorldPosition().y;
    const float depth = std::isfinite(height) ? -height : 0; // what is no number has no order
    return {group->order, true, depth, group->Age(), visible.order, visible.Age()};
}

} // namespace

/// What lies on one layer.
struct Scenery::Sheet {
    std::vector<Entry> entries;
    size_t sorted = 0;               // so many are in order, the newcomers follow
    bool haveEntriesChanged = false; // some came or went
    bool haveGroupsChanged = false;
    std::vector<uint32_t> stale; // entries that look different
    Triangles triangles, before;

    /// Forgets those that have left, and puts the newcomers where they belong.
    void Tidy()
    {
        size_t count = 0, inOrder = 0;
        for (size_t i = 0; i < entries.size(); ++i) {
            if (!entries[i].visible) continue;
            if (i < sorted) ++inOrder;
            entries[count++] = entries[i];
        }
        entries.resize(count);
        const auto newcomers = entries.begin() + static_cast<std::ptrdiff_t>(inOrder);
        std::sort(newcomers, entries.end(), IsBehind);
        std::inplace_merge(entries.begin(), newcomers, entries.end(), IsBehind);
        sorted = count;
        for (size_t i = 0; i < count; ++i) entries[i].visible->place = static_cast<uint32_t>(i);
        stale.clear(); // the list is written anew, and then they are seen to
        haveEntriesChanged = true;
    }

    void Regroup()
    {
        haveGroupsChanged = false;
        for (Entry& entry : entries)
            if (entry.visible) {
                entry.group = GroupOf(*entry.visible);
                entry.key = KeyOf(*entry.visible, entry.group);
            }
        if (std::is_sorted(entries.begin(), entries.begin() + static_cast<std::ptrdiff_t>(sorted), IsBehind)) return;
        sorted = 0;
        haveEntriesChanged = true;
    }

    void Write()
    {
        if (haveGroupsChanged) Regroup();
        if (haveEntriesChanged) {
            Tidy();
            haveEntriesChanged = false;
            std::swap(triangles, before);
            triangles.Clear();
            for (Entry& entry : entries) {
                const Triangles::Place from = triangles.End();
                if (entry.isStale)
                    Build(entry);
                else
                    triangles.Add(before, entry.from, entry.to); // much faster than asking each
                entry.from = from;
                entry.to = triangles.End();
            }
            before.Clear(); // with the textures that nobody shows any more
        } else
            for (const uint32_t place : stale) {
                triangles.Replace(entries[place].from);
                Build(entries[place]);
            }
        stale.clear();
    }
    void Build(Entry& entry)
    {
        entry.visible->Build(triangles, entry.visible->object.World());
        entry.isStale = false;
    }
};

std::vector<std::unique_ptr<Scenery::Sheet>>& Scenery::Sheets()
{
    static std::vector<std::unique_ptr<Sheet>> sheets;
    return sheets;
}

Scenery::Sheet& Scenery::SheetOf(Layer layer)
{
    std::vector<std::unique_ptr<Sheet>>& sheets = Sheets();
    while (sheets.size() <= layer.Place()) sheets.push_back(std::make_unique<Sheet>());
    return *sheets[layer.Place()];
}

void Scenery::Add(Visible& visible)
{
    if (visible.isListed) return;
    Sheet& sheet = SheetOf(visible.layer);
    if (sheet.entries.size() == sheet.entries.capacity()) { // without a window nobody else forgets those that have left
        sheet.Tidy();
        sheet.entries.reserve(std::max<size_t>(64, sheet.entries.size() * 2));
    }
    visible.isListed = true;
    visible.place = static_cast<uint32_t>(sheet.entries.size());
    visible.object.World(); // who has asked for it is told when it changes
    const DrawGroup* const group = GroupOf(visible);
    sheet.entries.push_back({&visible, group, KeyOf(visible, group)});
    sheet.haveEntriesChanged = true;
}

void Scenery::Remove(Visible& visible)
{
    if (!visible.isListed) return;
    Sheet& sheet = SheetOf(visible.layer);
    sheet.entries[visible.place].visible = nullptr;
    sheet.haveEntriesChanged = true;
    visible.isListed = false;
}

void Scenery::Change(Visible& visible)
{
    if (!visible.isListed) return;
    visible.object.World(); // asked for again, so that the next change is told, too
    Sheet& sheet = SheetOf(visible.layer);
    Entry& entry = sheet.entries[visible.place];
    if (GroupOf(visible) != entry.group) {
        Remove(visible);
        Add(visible);
    } else if (!std::exchange(entry.isStale, true))
        sheet.stale.push_back(visible.place);
}

void Scenery::Add(const DrawGroup& group)
{
    groups[&group.object] = &group;
    Change(group);
}

void Scenery::Remove(const DrawGroup& group)
{
    groups.erase(&group.object);
    Change(group);
}

void Scenery::Change(const DrawGroup& group) { SheetOf(group.layer).haveGroupsChanged = true; }

void Scenery::ChangeAll()
{
    for (const auto& sheet : Sheets()) {
        sheet->haveEntriesChanged = true;
        for (Entry& entry : sheet->entries) entry.isStale = true;
    }
}

void Scenery::Draw(const View& view)
{
    for (const auto& sheet : Sheets()) {
        sheet->Write();
        sheet->triangles.Draw(view);
    }
}
