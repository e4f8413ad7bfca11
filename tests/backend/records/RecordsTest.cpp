#include "AllRecords.h"

#include "backend/records/Json.h"
#include "backend/records/Marks.h"
#include "backend/records/Operations.h"
#include "base/Text.h"

#include <nlohmann/json.hpp>

#include <set>

using Form = Description::Form;
using Json = nlohmann::ordered_json;

namespace {

constexpr std::string_view SECRET = "sesame";
constexpr std::string_view SECRET_BYTES = "c2VzYW1l"; // as Base64

bool IsSecret(const Description& record, std::string_view member)
{
    for (const std::string_view name :
         {"AuthCode", "AuthToken", "NsaIdToken", "Signature", "JwtToken", "Ott", "Password", "RegisterKey", "access_token",
          "SteamAuthTicket.Data", "NotificationTokenBindingModel.Token", "NotificationTokenViewModel.Token"})
        if (name == member || name == std::string(record.name) + '.' + std::string(member)) return true;
    return false;
}

/// Puts values into everything, each different from what was there and from the one before.
class Filler {
public:
    void Fill(const Description& type, void* value)
    {
        const int number = ++count;
        switch (type.form) {
        case Form::Bool:
            *static_cast<bool*>(value) = !*static_cast<bool*>(value);
            return;
        case Form::Integer:
        case Form::Enumeration:
            WriteInteger(type, value, number % 100 + 20);
            return;
        case Form::Real:
            return type.size == 4 ? Set(value, number + 0.1f) : Set(value, number + 0.1);
        case Form::Text:
            return Set(value, "\"ü" + std::to_string(number));
        case Form::Bytes:
            return Set(value, std::vector<uint8_t>{0, 255, static_cast<uint8_t>(number)});
        case Form::Guid:
            return Set(value, Guid::New());
        case Form::DateTime:
            return Set(value, DateTime({2026, 2, 3, 4, 5, 6}) + TimeSpan(number));
        case Form::TimeSpan:
            return Set(value, TimeSpan(number));
        case Form::Record:
            for (const FieldDescription& field : type.fields()) {
                Fill(field.type(), field.In(value));
                if (!IsSecret(type, field.name)) continue;
                if (field.type().element().form == Form::Text)
                    Set(field.In(value), std::optional(std::string(SECRET)));
                else
                    Set(field.In(value), std::optional(std::vector<uint8_t>(SECRET.begin(), SECRET.end())));
            }
            return;
        case Form::Optional:
            type.clear(value);
            return Fill(type.element(), type.add(value, nullptr));
        case Form::List:
        case Form::Map:
            type.clear(value);
            for (int i = 0; i < 2; ++i) {
                std::string text;
                int64_t key = 0;
                if (type.key) Fill(type.key(), type.key().form == Form::Text ? static_cast<void*>(&text) : &key);
                Fill(type.element(), type.add(value, text.empty() ? static_cast<void*>(&key) : &text));
            }
            return;
        case Form::Other:
            FAIL() << "not a type that travels";
        }
    }

private:
    template<class T> static void Set(void* value, T content) { *static_cast<T*>(value) = std::move(content); }

    int count = 0;
};

std::shared_ptr<void> MakeFilled(const RecordType& type)
{
    const auto record = type.Make();
    Filler().Fill(type.description, record.get());
    return record;
}

std::string Differences(const RecordType& type, const void* record, const std::string& text)
{
    const auto copy = type.Make();
    FromJson(type.description, copy.get(), text);
    std::string found;
    for (const Difference& difference : FindDifferences(type.description, record, copy.get()))
        found += difference.ToString() + '\n';
    return found;
}

bool IsRefused(const RecordType& type, const Json& json)
{
    try {
        FromJson(type.description, type.Make().get(), json.dump());
        return false;
    } catch (const JsonError&) {
        return true;
    }
}

/// The records in it, at any depth.
void Collect(const Description& type, std::set<const Description*>& records)
{
    if (type.key) Collect(type.key(), records);
    if (type.element) Collect(type.element(), records);
    if (type.form != Form::Record || !records.insert(&type).second) return;
    for (const FieldDescription& field : type.fields()) Collect(field.type(), records);
}

TEST(Records, AreListedWhereAnOperationNamesThem)
{
    std::set<const Description*> listed;
    for (const RecordType& type : AllRecords()) listed.insert(&type.description);
    Operations::ForEach([&]<class Operation>(const Operation& operation) {
        std::set<const Description*> records;
        if constexpr (!std::is_void_v<typename Operation::Argument>) Collect(Describe<typename Operation::Argument>(), records);
        if constexpr (!std::is_void_v<typename Operation::Result>) Collect(Describe<typename Operation::Result>(), records);
        for (const Description* record : records)
            EXPECT_TRUE(listed.contains(record) || record->name.starts_with("ServerResponse<"))
                << operation.name << " needs " << record->name << " in AllRecords.cpp";
    });
}

TEST(Records, ComeBackFromTheirText)
{
    for (const RecordType& type : AllRecords()) {
        SCOPED_TRACE(type.description.name);
        const auto record = MakeFilled(type);
        const std::string declared = ToJson(type.description, record.get(), JsonNames::Declared);
        const std::string camel = ToJson(type.description, record.get(), JsonNames::CamelCase);
        EXPECT_EQ(Differences(type, record.get(), declared), "");
        EXPECT_EQ(Differences(type, record.get(), camel), "");
        EXPECT_EQ(ToLowerAscii(declared), ToLowerAscii(camel));

        const Json json = Json::parse(declared);
        Json reversed = {{"Unknown", {1, {{"GameId", 2}}}}};
        for (auto member = json.rbegin(); member != json.rend(); ++member) reversed[member.key()] = member.value();
        EXPECT_EQ(Differences(type, record.get(), reversed.dump()), "");
    }
}

TEST(Records, InsistOnTheirRequiredMembers)
{
    std::string insisting;
    for (const RecordType& type : AllRecords()) {
        std::string members;
        for (const FieldDescription& field : type.description.fields()) {
            if (!field.Get<Required>() && !field.Get<Present>()) continue;
            members += ' ' + std::string(field.name);
            SCOPED_TRACE(type.description.name);
            SCOPED_TRACE(field.name);
            const auto record = MakeFilled(type);
            Json json = WriteJson(type.description, record.get());
            json[std::string(field.name)] = nullptr;
            EXPECT_EQ(IsRefused(type, json), field.Get<Required>() != nullptr);
            json.erase(std::string(field.name));
            EXPECT_TRUE(IsRefused(type, json));
            if (field.Get<Required>() && field.type().form == Form::Optional) {
                field.type().clear(field.In(record.get()));
                EXPECT_THROW(WriteJson(type.description, record.get()), JsonError);
            }
        }
        if (!members.empty()) insisting += std::string(type.description.name) + ':' + members + '\n';
    }
    EXPECT_EQ(insisting, "ParticipatorViewModel: Name\n"
                         "HighscoreViewModel: QuennoriaUserId Username TribeType\n"
                         "WeeklyChallengeHighscoreViewModel: QuennoriaUserId Username\n"
                         "NewsItem: Id\n"
                         "NewsObject: News\n"
                         "VersioningViewModel: VersionEnabledStatuses\n"
                         "TournamentMemberViewModel: UserName Alias\n"
                         "TournamentTopMemberViewModel: UserName Alias\n"
                         "QuennoriaUserViewModel: QuennoriaId UserName Alias\n"
                         "QuennoriaFriendViewModel: User FriendshipStatus\n"
                         "PlayersStatusesResponse: Statuses\n"
                         "QuennoriaToken: User\n");
}

TEST(Records, KeepTheirCredentialsFromBeingPrinted)
{
    for (const RecordType& type : AllRecords()) {
        SCOPED_TRACE(type.description.name);
        const auto record = MakeFilled(type);
        const std::string text = ToJson(type.description, record.get(), JsonNames::Declared);
        const bool holdsSecret = text.find(SECRET) != std::string::npos || text.find(SECRET_BYTES) != std::string::npos;
        EXPECT_EQ(type.holdsCredential, holdsSecret);
        const std::string printed = Print(type.description, record.get());
        EXPECT_EQ(printed.find(SECRET), std::string::npos);
        EXPECT_EQ(printed.find("***") != std::string::npos, holdsSecret);
    }
    static_assert(HoldsCredential<ServerResponse<QuennoriaToken>>() && !HoldsCredential<ServerResponseList<GameViewModel>>());
}

} // namespace
