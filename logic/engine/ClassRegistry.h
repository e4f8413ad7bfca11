#pragma once

#include "base/Description.h"
#include "logic/model/bytes/RecordBytes.h"

#include <array>
#include <memory>

/// What the game knows about one class of actions or commands: how it is called, made, written and read.
template<class Base> struct ClassEntry {
    std::string_view name;
    std::shared_ptr<Base> (*make)();
    const Description& (*describe)();
    void (*write)(ByteWriter&, const Base&, int32_t version);
    void (*read)(ByteReader&, Base&, int32_t version);
};

template<class Base, class T> constexpr ClassEntry<Base> EntryOf()
{
    return {
        TypeName<T>(), []() -> std::shared_ptr<Base> { return std::make_shared<T>(); }, &Describe<T>,
        [](ByteWriter& writer, const Base& item, int32_t version) { WriteFields(writer, static_cast<const T&>(item), version); },
        [](ByteReader& reader, Base& item, int32_t version) { ReadFields(reader, static_cast<T&>(item), version); }};
}

/// The classes by their codes, as a table in the program. No class joins it by itself: a linker drops what nobody names.
template<class Base, class Code, size_t SIZE> class ClassRegistry {
public:
    struct Row {
        Code code;
        ClassEntry<Base> entry;
    };

    template<size_t N> constexpr explicit ClassRegistry(const Row (&rows)[N])
    {
        for (const Row& row : rows) entries[static_cast<size_t>(row.code)] = row.entry;
    }
    /// Null when the code has no class.
    constexpr const ClassEntry<Base>* Find(Code code) const
    {
        const auto place = static_cast<size_t>(code);
        return place < SIZE && entries[place].make ? &entries[place] : nullptr;
    }

private:
    std::array<ClassEntry<Base>, SIZE> entries{};
};
