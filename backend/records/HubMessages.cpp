/*
 * Writes and reads the hub's messages as JSON texts. The writers end each text with SEPARATOR; the
 * readers take it without, as Splitter::Add cuts it away. The handshake and its answer come first
 * and have their own readers, because they carry no type by which Read could tell them apart.
 */
#include "backend/records/HubMessages.h"

#include "backend/records/Marks.h"

#include <utility>

namespace HubMessages {
namespace {

/// A member with the comma before it, or nothing.
std::string MemberText(const std::string& name, const std::optional<std::string>& value)
{
    // The name goes in unescaped, so it must be plain text; the value is escaped by ToJson.
    return value ? ",\"" + name + "\":" + ToJson(*value) : "";
}

// The type always comes first, which is why the other members can each bring a leading comma.
std::string MessageText(Type type, const std::string& members) { return "{\"type\":" + ToJson(type) + members + '}' + SEPARATOR; }

template<class T> std::optional<T> OptionalMember(const ParsedJson& json, std::string_view name)
{
    const auto member = json.Member(name);
    return member ? member->Read<std::optional<T>>() : std::nullopt;
}

ParsedJson RequiredMember(const ParsedJson& json, const std::string& name)
{
    const auto member = json.Member(name);
    if (!member) throw JsonError("A message of the hub lacks its " + name);
    return *member;
}

struct HandshakeRecord {
    // These defaults are also what ReadHandshake compares with, so a change here alters what is
    // sent and what is accepted.
    std::string protocol = "json";
    int32_t version = 1;
    FIELDS_OF(HandshakeRecord, protocol | Required(), version | Required());
};

struct HandshakeAnswerRecord {
    std::optional<std::string> error;
    std::optional<Type> type; // only other messages have one
    FIELDS_OF(HandshakeAnswerRecord, error | OmittedWhenAbsent(), type | OmittedWhenAbsent());
};

} // namespace

std::string Handshake() { return ToJson(HandshakeRecord()) + SEPARATOR; }

// Without an error both members are left out, and the answer is an empty object.
std::string HandshakeAnswer(const std::optional<std::string>& error) { return ToJson(HandshakeAnswerRecord{error}) + SEPARATOR; }

std::string Invocation(const std::optional<std::string>& invocationId, std::string_view target,
                       const std::vector<std::string>& arguments)
{
    std::string members =
        MemberText("invocationId", invocationId) + MemberText("target", std::string(target)) + ",\"arguments\":[";
    // Arguments are JSON texts already and go in as they are: 1 and "a" become [1,"a"].
    for (size_t i = 0; i < arguments.size(); ++i) members.append(i > 0 ? "," : "").append(arguments[i]);
    return MessageText(Type::Call, members + ']');
}

std::string AnswerWith(const std::string& invocationId, std::string_view result)
{
    // The result must be JSON text too, since it is not escaped here.
    return MessageText(Type::Answer, MemberText("invocationId", invocationId).append(",\"result\":").append(result));
}

std::string Failure(const std::string& invocationId, const std::string& error)
{
    return MessageText(Type::Answer, MemberText("invocationId", invocationId) + MemberText("error", error));
}

std::string Ping() { return MessageText(Type::Ping, ""); }

std::string Close(const std::optional<std::string>& error, bool allowReconnect)
{
    return MessageText(Type::Close, MemberText("error", error) + (allowReconnect ? ",\"allowReconnect\":true" : ""));
}

bool ReadHandshake(std::string_view text) { return HaveEqualFields(FromJson<HandshakeRecord>(text), HandshakeRecord()); }

std::optional<std::string> ReadHandshakeAnswer(std::string_view text)
{
    const auto answer = FromJson<HandshakeAnswerRecord>(text);
    // A type shows that this is an ordinary message, which must not be mistaken for a handshake
    // that succeeded.
    if (answer.type) throw JsonError("A message came before the answer to the handshake");
    return answer.error;
}

Message Read(std::string_view text)
{
    const ParsedJson json(text);
    // Types without a branch below, such as Ping, are returned with nothing but their type.
    Message message{RequiredMember(json, "type").Read<Type>()};
    if (message.type == Type::Call) {
        message.invocationId = OptionalMember<std::string>(json, "invocationId");
        message.target = RequiredMember(json, "target").Read<std::string>();
        const ParsedJson arguments = RequiredMember(json, "arguments");
        if (!arguments.IsList()) throw JsonError("The arguments of a call are not a list");
        message.arguments = arguments.Elements();
    } else if (message.type == Type::Answer) {
        message.invocationId = RequiredMember(json, "invocationId").Read<std::string>();
        // Stays parsed JSON, because only the caller knows which type the answer should have.
        message.result = json.Member("result");
        message.error = OptionalMember<std::string>(json, "error");
    } else if (message.type == Type::Close) {
        message.error = OptionalMember<std::string>(json, "error");
        message.allowReconnect = OptionalMember<bool>(json, "allowReconnect").value_or(false);
    }
    return message;
}

// Keeps an unfinished message in begun between calls. With | as separator, "ab" returns nothing,
// then "c|d|e" returns "abc" and "d" and keeps "e".
std::vector<std::string> Splitter::Add(std::string_view bytes)
{
    std::vector<std::string> messages;
    for (;;) {
        const size_t end = bytes.find(SEPARATOR);
        const std::string_view piece = bytes.substr(0, end);
        // Checked before appending, so begun never grows beyond maxSize, even if no separator ever
        // comes.
        if (begun.size() + piece.size() > maxSize) throw JsonError("A message of the hub is too long");
        begun += piece;
        if (end == bytes.npos) return messages;
        messages.push_back(std::exchange(begun, {}));
        bytes.remove_prefix(end + 1);
    }
}

} // namespace HubMessages
