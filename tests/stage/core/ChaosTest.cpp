/*
 * Lets random steps loose on the real stage and on a plain model of it, and compares the two
 * whenever nothing is under way. Each object carries Imps whose hooks may start further steps, so
 * objects get made, moved, switched and destroyed in the middle of other changes. A number stands
 * for the same object in the model's nodes and in things, and -1 stands for the stage. The model
 * is always changed before the stage, because hooks run inside the stage's calls and may change
 * the same object again.
 */
#include "stage/core/Kind.h"
#include "tests/support/StageTest.h"

#include <deque>
#include <random>

namespace {

/// What the stage should look like, written down as plainly as possible.
struct Model {
    struct Node {
        int parent = -1; // the stage
        std::vector<int> children;
        bool isActive = true;
        bool isGone = false;
    };
    std::vector<Node> nodes;
    std::vector<int> top;

    // The reference points into nodes and must not be kept while a node is added.
    std::vector<int>& ChildrenOf(int parent) { return parent < 0 ? top : nodes[static_cast<size_t>(parent)].children; }
    Node& At(int node) { return nodes[static_cast<size_t>(node)]; }
    // Only the node that was destroyed is marked; all that is below it counts as gone through its
    // parents.
    bool IsGone(int node) { return node >= 0 && (At(node).isGone || IsGone(At(node).parent)); }
    bool IsOn(int node) { return node < 0 || (At(node).isActive && IsOn(At(node).parent)); }
    bool IsBelow(int node, int other) { return node >= 0 && (At(node).parent == other || IsBelow(At(node).parent, other)); }
    void Move(int node, int parent, size_t place)
    {
        // Taken out first, so that within the same parent the place is counted without the node
        // itself.
        std::erase(ChildrenOf(At(node).parent), node);
        std::vector<int>& siblings = ChildrenOf(parent);
        // Places count only those still there. With children 3, which is gone, and 5, place 1 has
        // to mean behind 5, not before it.
        std::erase_if(siblings, [this](int sibling) { return At(sibling).isGone; });
        // A place past the end means the end, which is how ~size_t(0) appends.
        siblings.insert(siblings.begin() + static_cast<std::ptrdiff_t>(std::min(place, siblings.size())), node);
        At(node).parent = parent;
    }
};

class Chaos;
// The running test, for the hooks to find. It is null outside the test's life, and then Play()
// does nothing.
Chaos* chaos = nullptr;

/// Does something at random whenever it hears a hook, and complains when the hooks come in a wrong order.
class Imp : public Kind<Imp> {
public:
    int id = 0;
    bool isCreated = false, isOnNow = false, isStarted = false, isDestroyed = false;
    // Set before a frame and cleared by OnDisabled, so it also shows an imp that went off and came
    // on again within the frame.
    bool wasOnAllRound = false;
    int updates = 0;

    void Play();
    void OnCreated() override
    {
        // std::exchange sets the flag and gives back the old value, so a second call of the hook
        // is noticed. The flags are set before Play(), which may bring on further hooks of this
        // same imp.
        EXPECT_FALSE(std::exchange(isCreated, true));
        Play();
    }
    void OnEnabled() override
    {
        EXPECT_TRUE(isCreated && !isDestroyed);
        EXPECT_FALSE(std::exchange(isOnNow, true));
        Play();
    }
    void OnStarted() override
    {
        EXPECT_TRUE(isOnNow);
        EXPECT_FALSE(std::exchange(isStarted, true));
        Play();
    }
    void Update() override
    {
        EXPECT_TRUE(isOnNow && isStarted);
        ++updates;
        Play();
    }
    void OnDisabled() override
    {
        EXPECT_TRUE(std::exchange(isOnNow, false));
        wasOnAllRound = false;
        Play();
    }
    void OnDestroyed() override
    {
        // An imp that is on has to hear OnDisabled before this.
        EXPECT_TRUE(isCreated && !isOnNow);
        EXPECT_FALSE(std::exchange(isDestroyed, true));
        Play();
    }
};

class Chaos : public StageTest {
protected:
    Chaos() { chaos = this; }
    ~Chaos() override { chaos = nullptr; }

public:
    // Counts nested steps too, and so makes sure that the test ends.
    static constexpr int MOST_STEPS = 10'000;

    struct Thing {
        Ref<Object> object;
        std::vector<std::pair<Ref<Imp>, bool>> imps; // and whether they are enabled
    };

    int Below(size_t limit) { return static_cast<int>(random() % limit); }
    /// One that is still there, also below something that is just going; −1 when there is none.
    int Pick()
    {
        // Gives up after 20 tries, so -1 can also come back when nearly all things are gone. The
        // callers take it as the stage or as a reason to make something new.
        for (int tries = 0; tries < 20 && !things.empty(); ++tries)
            if (const int node = Below(things.size()); things[static_cast<size_t>(node)].object) return node;
        return -1;
    }
    size_t CountLiving() const
    {
        return static_cast<size_t>(
            std::count_if(things.begin(), things.end(), [](const Thing& thing) { return bool(thing.object); }));
    }

    void Step()
    {
        // Steps start hooks and hooks start steps; at most four may be nested.
        if (depth > 3 || steps == MOST_STEPS) return;
        ++steps;
        ++depth;
        const int node = Pick(), parent = Pick();
        // Below 15 living objects it only makes new ones, so that the stage does not run empty.
        // Otherwise two in eight choices make something, and a choice that does not fit its object
        // does nothing.
        const int choice = CountLiving() < 15 ? 0 : Below(8);
        if (choice <= 1 || node < 0) {
            Make(parent);
        } else {
            Thing& thing = things[static_cast<size_t>(node)];
            Object& object = *thing.object;
            if (choice == 2) {
                // Written down before the call: a hook in Destroy() may already ask the model what
                // is gone.
                model.At(node).isGone = true;
                object.Destroy();
            } else if (choice <= 4) {
                const bool isActive = Below(3) > 0;
                // If this came after SetActive, it would overwrite what a nested step had set for
                // the same node in the meantime.
                model.At(node).isActive = isActive;
                object.SetActive(isActive);
            } else if (choice == 5 && parent != node && !model.IsBelow(parent, node)) {
                // From -1 to 2, where -1 means the end. The condition above keeps an object from
                // being put below itself, which would make a ring of parents.
                const int place = Below(4) - 1;
                model.Move(node, parent, place < 0 ? ~size_t(0) : static_cast<size_t>(place));
                object.SetParent(parent < 0 ? nullptr : things[static_cast<size_t>(parent)].object.Get(), Keep::Local, place);
            } else if (choice == 6 && !thing.imps.empty()) {
                auto& [imp, isEnabled] = thing.imps[static_cast<size_t>(Below(thing.imps.size()))];
                isEnabled = Below(2) == 0;
                // Hooks may add to the same list of imps during this call, so neither imp nor
                // isEnabled is used after it.
                if (imp) imp->SetEnabled(isEnabled);
            } else if (choice == 7) {
                if (Below(2) == 0 && !thing.imps.empty()) {
                    if (Imp* const imp = thing.imps.back().first.Get()) imp->Destroy();
                } else
                    AddImp(node, object);
            }
        }
        --depth;
    }

    void Make(int parent)
    {
        const int node = static_cast<int>(things.size());
        Object* const above = parent < 0 ? nullptr : things[static_cast<size_t>(parent)].object.Get();
        model.nodes.emplace_back();
        // A new node has the stage as its parent, so it is listed there first and Move() then
        // takes it where it belongs.
        model.ChildrenOf(-1).push_back(node);
        model.Move(node, parent, ~size_t(0));
        // Both lists have grown before AddImp() runs, whose hooks may call Make() again and take
        // the next number.
        things.emplace_back();
        Object& object = Object::Make(std::to_string(node), above);
        things[static_cast<size_t>(node)].object = object;
        AddImp(node, object);
    }

    void AddImp(int node, Object& object)
    {
        Imp& imp = object.Add<Imp>(); // may do a lot before it comes back
        // Entered only after the hooks of Add have run, so nested steps cannot pick this imp
        // before. The thing is looked up by its number here.
        things[static_cast<size_t>(node)].imps.emplace_back(imp, imp.IsEnabled());
    }

    /// Only when nothing is under way.
    void Compare()
    {
        for (size_t i = 0; i < things.size(); ++i) {
            const int node = static_cast<int>(i);
            const Thing& thing = things[i];
            // The reference must be empty exactly when the node or something above it was
            // destroyed.
            ASSERT_EQ(!thing.object, model.IsGone(node)) << node;
            if (!thing.object) {
                for (const auto& [imp, isEnabled] : thing.imps) ASSERT_FALSE(imp);
                continue;
            }
            ASSERT_EQ(thing.object->IsActiveInTree(), model.IsOn(node)) << node;
            CompareChildren(*thing.object, node);
            for (const auto& [imp, isEnabled] : thing.imps)
                if (imp) ASSERT_EQ(imp->IsOn(), imp->IsEnabled() && model.IsOn(node)) << node;
        }
        CompareChildren(Stage::Root(), -1);
    }
    void CompareChildren(const Object& object, int node)
    {
        // The names are joined in order, so children in the wrong order differ as well: "3 5 " is
        // not "5 3 ".
        std::string seen, expected;
        for (const Object* const child : object.Children()) seen += child->name + ' ';
        for (const int child : model.ChildrenOf(node))
            if (!model.IsGone(child)) expected += std::to_string(child) + ' ';
        ASSERT_EQ(seen, expected) << node;
    }

    template<class F> void ForEachImp(F call)
    {
        // Goes by index and over a copy of the imps, so that call may add things or imps on the
        // way.
        for (size_t i = 0; i < things.size(); ++i)
            for (const auto& entry : std::vector(things[i].imps))
                if (Imp* const imp = entry.first.Get()) call(*imp);
    }

    Model model;
    // A deque, because Step() holds a reference to a thing while nested steps append others; a
    // vector could move them all.
    std::deque<Thing> things;
    // A fixed seed, so that a failure comes again in the next run.
    std::mt19937 random{7};
    int depth = 0;
    int steps = 0;
};

void Imp::Play()
{
    if (chaos && chaos->Below(3) == 0) chaos->Step();
}

TEST_F(Chaos, LeavesTheStageAsAPlainModelSays)
{
    // An ASSERT leaves only the function it stands in, so the loop has to ask whether one has
    // failed.
    while (steps < MOST_STEPS && !HasFatalFailure()) {
        for (int i = 0; i < 3; ++i) Step();
        Compare();
        ForEachImp([](Imp& imp) {
            imp.updates = 0;
            imp.wasOnAllRound = imp.IsOn();
        });
        Run();
        // Who was on throughout the frame is updated exactly once. Who came, went or was switched
        // meanwhile may have missed its turn, but must not get two.
        ForEachImp([](Imp& imp) { EXPECT_TRUE(imp.wasOnAllRound ? imp.updates == 1 : imp.updates <= 1); });
        Compare();
    }
    EXPECT_TRUE(journal.entries.empty());
}

} // namespace
