#pragma once

#include "stage/core/Kind.h"
#include "stage/core/Notation.h"

#include <filesystem>

/// A tree of objects in a text file, copied by Make. The file assets/templates/effects/Puff.stage:
///
///     Puff:                               # a line that ends in a colon is an object; what is indented belongs to it
///       Puff picture=Smoke rise=0.25      # any other line is a component with its fields
///       Smoke:
///         Object position=(0 0.2)         # the object's own: position, scale, angle, tag, active, survives
///         Picture sprite=PuffGFX
///           layer=GFX order=3             # a component goes on in deeper lines that hold only fields
///       Ok: <popups/Button>               # starts from another template; the lines below it change it or add to it
///         Label text="Fine"
///         Frame:                          # a child that it has from there
///         +Spark:                         # a new one, so that a slip of the pen makes none
///
///     Template::Get("effects/Puff").Make(&tile);
///
/// How values are written stands in Notation. A reference is a path from the component's object, like Smoke, Header/Label or "..";
/// the component that is meant follows from the field. It must be filled, unless the field is marked Optional. Classes are known
/// by Know; their short forms, such as Box whole, by TemplateRules.
class Template {
public:
    /// Reads it when it is first asked for. Throws a NotationError, or a FileError when there is none.
    static const Template& Get(std::string_view name);
    /// From a file that lies elsewhere.
    static const Template& Read(const std::filesystem::path& file);
    /// From a text in memory; replaces what had the name.
    static const Template& Define(std::string name, std::string_view text);

    /// A copy, last among the children of the parent; without one it stands directly on the stage.
    Object& Make(Object* parent = nullptr) const { return original->Copy(parent); }
    Object& Make(Object& parent) const { return original->Copy(&parent); }

    const std::string& Name() const { return name; }
    /// False while its own text is being read.
    bool IsRead() const { return original && !isBeingRead; }
    /// What is copied; it is on no stage.
    const Object& Original() const { return *original; }

private:
    explicit Template(std::string name) : name(std::move(name)) {}
    static Template& Entry(const std::string& name);
    void Fill(std::string_view text, const std::string& file);

    std::string name;
    Object* original = nullptr;
    bool isBeingRead = false;
};

/// A class that templates can name.
struct KnownClass {
    std::string_view name;
    Component& (*add)(Object&);
    const Description* (*fields)(); // null when it lists none
    void* (*start)(Component&);     // from where the fields' offsets count

    static void Add(const KnownClass& known);
    static const KnownClass* Find(std::string_view name);
};

/// Each room names the classes of its components once, when the program starts: Know<Puff, Fire, Shine>().
template<class... T> void Know()
{
    (KnownClass::Add({TypeName<T>(), [](Object& object) -> Component& { return object.Add<T>(); },
                      []() -> const Description* {
                          if constexpr (HasFields<T>)
                              return &Describe<T>();
                          else
                              return nullptr;
                      },
                      [](Component& component) -> void* { return static_cast<T*>(&component); }}),
     ...);
}

/// The listed references of a component that are neither filled nor marked Optional, like "picture" or "rows[2].label".
std::vector<std::string> Missing(Component& component);

/// A record in a text file, one or more field=value a line: assets/data/NAME.stage. Throws like Template::Get.
void ReadData(std::string_view name, const Description& type, void* into);
template<HasFields T> T ReadData(std::string_view name)
{
    T record;
    ReadData(name, Describe<T>(), &record);
    return record;
}

template<> struct Describer<const Template*> {
    static constexpr Description Make()
    {
        Description d{Description::Form::Other};
        d.equal = [](const void* a, const void* b) {
            return *static_cast<const Template* const*>(a) == *static_cast<const Template* const*>(b);
        };
        d.print = [](const void* value) {
            const Template* const shown = *static_cast<const Template* const*>(value);
            return shown ? '<' + shown->Name() + '>' : "none";
        };
        d.read = [](void* value, std::string_view name) {
            *static_cast<const Template**>(value) = &Template::Get(name);
            return true;
        };
        return d;
    }
};
