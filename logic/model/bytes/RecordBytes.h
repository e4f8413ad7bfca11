#pragma once

#include "base/Bytes.h"
#include "base/Fields.h"
#include "base/Guid.h"
#include "logic/model/bytes/Serialization.h"

#include <concepts>
#include <optional>

/// Records as bytes, by their list of fields: the list names them in the order of the bytes, and what is special stands beside the
/// member as a mark.
///
///     struct UnitState {
///         FIELDS_OF(UnitState, owner, type | As<uint16_t>(), skinType | As<uint16_t>() | Since{VersionManager::TRIBE_SKINS_VERSION_2})
///         void Serialize(ByteWriter& writer, int32_t version) const;   // { WriteFields(writer, *this, version); }
///         void Deserialize(ByteReader& reader, int32_t version);       // { ReadFields(reader, *this, version); }
///
/// Without a mark a number is as wide as its member, an identifier is its text, a list or map is a 16-bit count and its entries,
/// what may be missing is a truth value and then the record, and a record is its fields, or what its own Serialize makes of them.
/// A field that the version does not have yet is neither written nor read, and keeps the value of a new record.
///
/// One member that is written in a way of its own is handed to a function:
///
///     WriteFields(writer, *this, version, Except(&GameSettings::mapSize, [&](int32_t) { writer.Write<int32_t>(MapSize()); }));

/// The width of a number in the bytes, or of the numbers in a list or map.
template<Number T> struct As {};
/// The width of the count of a list or map.
template<Number T> struct Counted {};

template<class Owner, class Value, class F> struct Except {
    Value Owner::*member;
    F handle;

    Except(Value Owner::*member, F handle) : member(member), handle(std::move(handle)) {}
};

template<HasFields T, class... E> void WriteFields(ByteWriter& writer, const T& record, int32_t version, const E&... exceptions);
template<HasFields T, class... E> void ReadFields(ByteReader& reader, T& record, int32_t version, const E&... exceptions);

/// How values are written that this page does not know, such as records of many kinds in one list. A specialisation has two static
/// functions, Write (writer, value, version) and Read (reader, value, version).
template<class T> struct ByteForm;

// ---- How it works

namespace recordbytes {

template<class Default, template<class> class Mark, class... Marks> struct Marked {
    using Type = Default;
};
template<class Default, template<class> class Mark, class First, class... Rest> struct Marked<Default, Mark, First, Rest...>
    : Marked<Default, Mark, Rest...> {};
template<class Default, template<class> class Mark, class T, class... Rest> struct Marked<Default, Mark, Mark<T>, Rest...> {
    using Type = T;
};

/// What the marks of a field say about numbers and counts.
template<class Width, class Count> struct Form {
    template<class V> static auto Stored(V value)
    {
        if constexpr (!std::same_as<Width, void>)
            return static_cast<Width>(value);
        else if constexpr (std::is_enum_v<V>)
            return static_cast<std::underlying_type_t<V>>(value);
        else
            return value;
    }
    using CountWidth = Count;
};
template<class... Marks> using FormOf =
    Form<typename Marked<void, As, Marks...>::Type, typename Marked<uint16_t, Counted, Marks...>::Type>;

template<class T>
concept HasByteForm = requires
{
    &ByteForm<T>::Write;
};
template<class T>
concept Number = std::is_arithmetic_v<T> || std::is_enum_v<T>;
template<class T>
concept Identifier = std::same_as<T, Guid> || std::same_as<T, std::optional<Guid>>;
template<class T>
concept MayBeMissing = requires(T& value)
{
    value.emplace();
    *value;
};
template<class T>
concept Keyed = requires
{
    typename T::mapped_type;
};

template<class F, class V> void WriteValue(ByteWriter& writer, const V& value, int32_t version)
{
    if constexpr (HasByteForm<V>)
        ByteForm<V>::Write(writer, value, version);
    else if constexpr (std::same_as<V, bool>)
        writer.WriteBool(value);
    else if constexpr (Number<V>)
        writer.Write<decltype(F::Stored(value))>(F::Stored(value));
    else if constexpr (std::same_as<V, std::string>)
        writer.WriteText(value);
    else if constexpr (std::same_as<V, Guid>)
        writer.WriteText(value.ToString());
    else if constexpr (Identifier<V>)
        writer.WriteText(value ? value->ToString() : "");
    else if constexpr (IBinarySerializable<V>)
        value.Serialize(writer, version);
    else if constexpr (HasFields<V>)
        WriteFields(writer, value, version);
    else if constexpr (MayBeMissing<V>) {
        writer.WriteBool(static_cast<bool>(value));
        if (value) WriteValue<F>(writer, *value, version);
    } else if constexpr (Keyed<V>) {
        writer.WriteCount<typename F::CountWidth>(value.Size());
        for (const auto& [key, entry] : value) {
            WriteValue<F>(writer, key, version);
            WriteValue<F>(writer, entry, version);
        }
    } else {
        writer.WriteCount<typename F::CountWidth>(value.size());
        for (const auto& entry : value) WriteValue<F>(writer, entry, version);
    }
}

template<class F, class V> void ReadValue(ByteReader& reader, V& value, int32_t version)
{
    if constexpr (HasByteForm<V>)
        ByteForm<V>::Read(reader, value, version);
    else if constexpr (std::same_as<V, bool>)
        value = reader.ReadBool();
    else if constexpr (Number<V>)
        value = static_cast<V>(reader.Read<decltype(F::Stored(value))>());
    else if constexpr (std::same_as<V, std::string>)
        value = reader.ReadText();
    else if constexpr (Identifier<V>) {
        const std::optional<Guid> id = Guid::Parse(reader.ReadText());
        if (!id) throw ReadError("An identifier is not written as one");
        value = *id;
    } else if constexpr (IBinarySerializable<V>)
        value.Deserialize(reader, version);
    else if constexpr (HasFields<V>)
        ReadFields(reader, value, version);
    else if constexpr (MayBeMissing<V>) {
        value = V();
        if (reader.ReadBool()) ReadValue<F>(reader, value.emplace(), version);
    } else if constexpr (Keyed<V>) {
        value.Clear();
        size_t left = reader.ReadCount<typename F::CountWidth>();
        if (left > size_t(1) << (8 * sizeof(F::Stored(typename V::key_type()))))
            throw ReadError("There are more entries than keys");
        for (; left > 0; --left) {
            typename V::key_type key{};
            ReadValue<F>(reader, key, version);
            ReadValue<F>(reader, value[key], version);
        }
    } else {
        value.clear();
        for (size_t left = reader.ReadCount<typename F::CountWidth>(); left > 0; --left)
            ReadValue<F>(reader, value.emplace_back(), version);
    }
}

template<class F, class V, class E> bool Handled(const F& field, V& value, const E& exception)
{
    if constexpr (std::same_as<decltype(field.member), decltype(exception.member)>)
        if (field.member == exception.member) {
            exception.handle(value);
            return true;
        }
    return false;
}

/// Calls visit(form, value) for the fields that the version has, save the exceptions.
template<class T, class F, class... E> void ForEachStoredField(T& record, int32_t version, F&& visit, const E&... exceptions)
{
    ForEachField(record, [&]<class O, class V, class... M>(const Field<O, V, M...>& field, auto& value) {
        if constexpr (Field<O, V, M...>::template HAS<Since>)
            if (version < field.template Get<Since>().version) return;
        if ((Handled(field, value, exceptions) || ...)) return;
        visit(FormOf<M...>(), value);
    });
}

} // namespace recordbytes

template<HasFields T, class... E> void WriteFields(ByteWriter& writer, const T& record, int32_t version, const E&... exceptions)
{
    recordbytes::ForEachStoredField(
        record, version, [&]<class F>(F, const auto& value) { recordbytes::WriteValue<F>(writer, value, version); },
        exceptions...);
}

template<HasFields T, class... E> void ReadFields(ByteReader& reader, T& record, int32_t version, const E&... exceptions)
{
    recordbytes::ForEachStoredField(
        record, version, [&]<class F>(F, auto& value) { recordbytes::ReadValue<F>(reader, value, version); }, exceptions...);
}
