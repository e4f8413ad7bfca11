#include "stage/core/Template.h"

#include "base/Token.h"
#include "stage/core/TemplateRules.h"
#include "stage/system/Files.h"

#include <map>
#include <memory>
#include <set>

using Line = Notation::Line;

namespace {

std::map<std::string, KnownClass, std::less<>>& Classes()
{
    static std::map<std::string, KnownClass, std::less<>> classes;
    return classes;
}

using ShortForms = std::map<std::string, std::vector<Notation::Assignment>>;
ShortForms& ShortFormsOf(std::string_view className)
{
    static std::map<std::string, ShortForms> forms;
    return forms[std::string(className)];
}

std::set<TemplateRules::Check>& Checks()
{
    static std::set<TemplateRules::Check> checks;
    return checks;
}

/// The names of all files below assets/templates.
std::vector<std::string> TemplateNames()
{
    const std::filesystem::path folder = AssetFolder() / "templates";
    std::vector<std::string> names;
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error))
        if (entry.path().extension() == ".stage") names.push_back(entry.path().lexically_relative(folder).replace_extension());
    return names;
}

/// Builds the tree first and fills the fields afterwards, when everything stands that they may point to.
class Builder : NotationReader {
public:
    Builder(const std::string& file, const std::vector<Line>& lines) : NotationReader(file), lines(lines) {}

    void Build(Object& shelf)
    {
        outside = &shelf;
        if (lines.empty() || !lines[0].isObject) Fail(lines.empty() ? 1 : lines[0].number, "a template begins with Name:");
        BuildObject(shelf);
        if (at < lines.size()) Fail(lines[at].number, "a template is one object; this belongs to none");
        for (const Filling& filling : fillings) Fill(filling);
        for (const Filling& filling : fillings) Check(filling);
    }

private:
    struct Filling {
        const Line& line;
        Object& object;
        Component* component; // none for the object's own fields
        const KnownClass* known;
    };

    /// The lines of one object. Whatever comes from its base is found again by its name or class, each only once.
    void BuildObject(Object& parent, std::vector<Object*>* taken = nullptr)
    {
        const Line& head = lines[at++];
        Object& object = TakeObject(head, parent, taken);
        if (!head.base.empty()) NoteInherited(object);
        std::vector<Object*> children;
        std::vector<Component*> components;
        const int indent = at < lines.size() ? lines[at].indent : 0;
        while (at < lines.size() && lines[at].indent > head.indent) {
            if (lines[at].indent != indent) Fail(lines[at].number, "this line stands neither under the last nor beside it");
            if (lines[at].isObject)
                BuildObject(object, &children);
            else
                AddComponent(object, components);
        }
    }

    Object& TakeObject(const Line& line, Object& parent, std::vector<Object*>* taken)
    {
        Object* object = nullptr;
        for (Object* const child : parent.Children())
            if (taken && !object && child->name == line.head && std::find(taken->begin(), taken->end(), child) == taken->end())
                object = child;
        if (!line.base.empty()) {
            if (object) Fail(line.number, "'" + line.head + "' is there already and cannot start from another template");
            const Template& base = BaseOf(line);
            if (!base.IsRead()) Fail(line.number, "<" + line.base + "> would start from itself");
            object = &base.Make(parent);
            object->name = line.head;
        } else if (object && line.isAdded)
            Fail(line.number, "'" + line.head + "' is there already; without the + these lines change it");
        else if (!object && !line.isAdded && inherited.contains(&parent)) {
            std::vector<std::string_view> names;
            for (const Object* const child : parent.Children()) names.push_back(child->name);
            FailName(line.number,
                     "'" + parent.name + "' has no child '" + line.head + "' (a new one is written +" + line.head + ":)",
                     line.head, names);
        }
        if (!object) object = &Object::Make(line.head, &parent);
        if (taken) taken->push_back(object);
        return *object;
    }

    const Template& BaseOf(const Line& line) const
    {
        try {
            return Template::Get(line.base);
        } catch (const FileError&) {
            const std::vector<std::string> names = TemplateNames();
            FailName(line.number, "there is no template <" + line.base + ">", line.base, {names.begin(), names.end()});
        }
    }

    void NoteInherited(const Object& object)
    {
        inherited.insert(&object);
        for (const Object* const child : object.Children()) NoteInherited(*child);
    }

    void AddComponent(Object& object, std::vector<Component*>& taken)
    {
        const Line& line = lines[at++];
        if (line.head.empty()) Fail(line.number, "these fields belong to no component");
        Filling filling{line, object, nullptr, nullptr};
        if (line.head != "Object") {
            filling.known = KnownClass::Find(line.head);
            if (!filling.known) {
                std::vector<std::string_view> names{"Object"};
                for (const auto& [name, known] : Classes()) names.push_back(name);
                FailName(line.number, "there is no component '" + line.head + "'", line.head, names);
            }
            for (Component* const component : object.GetAll<Component>())
                if (!filling.component && component->GetClass().name == filling.known->name &&
                    std::find(taken.begin(), taken.end(), component) == taken.end())
                    filling.component = component;
            if (!filling.component) filling.component = &filling.known->add(object);
            taken.push_back(filling.component);
        }
        fillings.push_back(filling);
        while (at < lines.size() && lines[at].indent > line.indent) {
            if (!lines[at].head.empty()) Fail(lines[at].number, "under a component there are only fields");
            fillings.push_back({lines[at++], object, filling.component, filling.known});
        }
    }

    void Fill(const Filling& filling)
    {
        current = &filling.object;
        for (const Notation::Assignment& field : filling.line.fields) {
            if (!filling.component) {
                ReadField(Describe<Object>(), &filling.object, field);
                continue;
            }
            const Description* const fields = filling.known->fields();
            if (field.value.form == Notation::Value::Form::None)
                FillShortForm(filling, field);
            else if (field.name == "enabled") {
                bool isEnabled = true;
                NotationReader::Read(Describe<bool>(), &isEnabled, field.value);
                filling.component->SetEnabled(isEnabled);
            } else if (fields)
                ReadField(*fields, filling.known->start(*filling.component), field);
            else
                Fail(field.value.line, std::string(filling.known->name) + " has no fields");
        }
    }

    void FillShortForm(const Filling& filling, const Notation::Assignment& word) const
    {
        const ShortForms& forms = ShortFormsOf(filling.known->name);
        const auto form = forms.find(word.name);
        if (form == forms.end()) {
            std::vector<std::string_view> words;
            for (const auto& [known, fields] : forms) words.push_back(known);
            FailName(word.value.line,
                     "'" + word.name + "' is neither field=value nor a short form of " + std::string(filling.known->name),
                     word.name, words);
        }
        for (const Notation::Assignment& field : form->second)
            ReadField(*filling.known->fields(), filling.known->start(*filling.component), field);
    }

    void Check(const Filling& filling) const
    {
        for (const TemplateRules::Check check : Checks())
            if (const std::string fault = check(filling.object, filling.component); !fault.empty())
                Fail(filling.line.number, fault);
        if (!filling.component) return;
        for (const std::string& hole : Missing(*filling.component))
            Fail(filling.line.number, std::string(filling.known->name) + " needs its '" + hole + "'");
    }

    void ReadReference(const Description& type, void* into, const Notation::Value& value) const override
    {
        if (value.text == "none" && value.form == Notation::Value::Form::Word) {
            type.point(into, nullptr);
            return;
        }
        Object* const target = current->Find(value.text);
        if (!target || !target->IsBelow(*outside)) {
            std::vector<std::string> paths;
            CollectPaths(*current, "", paths);
            FailName(value.line, "there is no '" + value.text + "' from '" + current->name + "'", value.text,
                     {paths.begin(), paths.end()});
        }
        if (type.point(into, target)) return;
        for (Component* const component : target->GetAll<Component>())
            if (type.point(into, component)) return;
        Fail(value.line, "'" + value.text + "' is no " + std::string(type.name));
    }

    static void CollectPaths(const Object& object, const std::string& stem, std::vector<std::string>& paths)
    {
        for (const Object* const child : object.Children()) {
            paths.push_back(stem + child->name);
            CollectPaths(*child, paths.back() + '/', paths);
        }
    }

    const std::vector<Line>& lines;
    size_t at = 0;
    std::vector<Filling> fillings;
    std::set<const Object*> inherited; // from a base
    Object* outside = nullptr;         // nothing here may point to
    Object* current = nullptr;
};

void FindHoles(const Description& type, const void* value, const std::string& name, std::vector<std::string>& holes)
{
    if (type.point && type.count(value) == 0) holes.push_back(name);
    if (type.form == Description::Form::Record) {
        for (const FieldDescription& field : type.fields())
            if (!field.Get<Optional>())
                FindHoles(field.type(), field.In(value), (name.empty() ? "" : name + '.') + std::string(field.name), holes);
    } else if (type.element && type.form != Description::Form::Optional)
        for (size_t i = 0; i < type.count(value); ++i)
            FindHoles(type.element(), type.at(value, i), name + '[' + std::to_string(i) + ']', holes);
}

} // namespace

void TemplateRules::AddShortForm(std::string_view className, std::string word, std::string_view fields)
{
    ShortFormsOf(className)[std::move(word)] = Notation::Read(fields, "a short form").at(0).fields;
}

void TemplateRules::AddCheck(Check check) { Checks().insert(check); }

void KnownClass::Add(const KnownClass& known) { Classes().insert_or_assign(std::string(known.name), known); }

const KnownClass* KnownClass::Find(std::string_view name)
{
    const auto known = Classes().find(name);
    return known == Classes().end() ? nullptr : &known->second;
}

std::vector<std::string> Missing(Component& component)
{
    std::vector<std::string> holes;
    const KnownClass* const known = KnownClass::Find(component.GetClass().name);
    if (known && known->fields()) FindHoles(*known->fields(), known->start(component), "", holes);
    return holes;
}

Template& Template::Entry(const std::string& name)
{
    static std::map<std::string, std::unique_ptr<Template>, std::less<>> templates;
    std::unique_ptr<Template>& entry = templates[name];
    if (!entry) entry.reset(new Template(name));
    return *entry;
}

void Template::Fill(std::string_view text, const std::string& file)
{
    static Object& templates = *new Object("Templates"); // never active, nor on the stage
    Object& shelf = Object::Make(name, &templates);
    isBeingRead = true;
    const Token end([this] { isBeingRead = false; });
    try {
        Builder(file, Notation::Read(text, file)).Build(shelf);
    } catch (...) {
        shelf.Destroy();
        throw;
    }
    if (original) original->Parent()->Destroy();
    original = shelf.Children().front();
}

const Template& Template::Get(std::string_view name)
{
    Template& found = Entry(std::string(name));
    if (!found.original && !found.isBeingRead) {
        const std::string file = "templates/" + found.name + ".stage";
        found.Fill(ReadFile(AssetFolder() / file), "assets/" + file);
    }
    return found;
}

const Template& Template::Read(const std::filesystem::path& file)
{
    Template& found = Entry(file.string());
    found.Fill(ReadFile(file), file.string());
    return found;
}

const Template& Template::Define(std::string name, std::string_view text)
{
    Template& found = Entry(name);
    found.Fill(text, name);
    return found;
}

void ReadData(std::string_view name, const Description& type, void* into)
{
    const std::string file = "data/" + std::string(name) + ".stage";
    const NotationReader reader("assets/" + file);
    for (const Line& line : Notation::Read(ReadFile(AssetFolder() / file), "assets/" + file)) {
        if (line.isObject || !line.head.empty()) reader.Fail(line.number, "here are only fields");
        for (const Notation::Assignment& field : line.fields) reader.ReadField(type, into, field);
    }
}
