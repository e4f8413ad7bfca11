#pragma once

#include "backend/records/Json.h"
#include "backend/server/store/Database.h"
#include "base/Format.h"
#include "base/Log.h"

#include <map>
#include <optional>

namespace Server {

/// Records of one kind, as JSON in the database and as themselves in memory. What is changed is written with the transaction, or
/// taken back with it.
template<class Key, class Record> class Table {
public:
    /// The records that fulfil the condition are read at once, the others when they are asked for. Without one that is damaged there
    /// is no table, unless it may be missing.
    Table(Database& database, const std::string& name, const std::string& condition = "", bool mayMiss = false)
        : database(database), name(name)
    {
        isWhole = condition.empty();
        for (const Database::Row& row : database.Run("SELECT record, id FROM " + name + (isWhole ? "" : " WHERE " + condition)))
            try {
                Take(row);
            } catch (const JsonError& error) {
                if (!mayMiss) throw;
                Log::Error("The store is damaged: {0}", error.what());
            }
    }

    const std::map<Key, Record>& InMemory() const { return records; }
    const Record* Find(const Key& key)
    {
        if (const auto found = records.find(key); found != records.end()) return &found->second;
        if (isWhole || before.contains(key)) return nullptr;
        const auto rows = database.Run("SELECT record, id FROM " + name + " WHERE id = ?", {Format("{0}", key)});
        return rows.empty() ? nullptr : &Take(rows[0]);
    }
    const Record& At(const Key& key)
    {
        Find(key);
        return records.at(key);
    }
    /// One that is lost or damaged must not spoil a whole list.
    std::vector<Key> WithoutGone(std::vector<Key> keys)
    {
        std::erase_if(keys, [this](const Key& key) {
            try {
                return !Find(key);
            } catch (const JsonError& error) {
                Log::Error("The store is damaged: {0}", error.what());
                return true;
            }
        });
        return keys;
    }

    Record& Change(const Key& key)
    {
        before.try_emplace(key, At(key));
        return records.at(key);
    }
    Record& Add(Record record)
    {
        const Key key = record.Key();
        before.try_emplace(key);
        return records[key] = std::move(record);
    }
    void Remove(Key key)
    {
        Change(key);
        records.erase(key);
    }
    /// From memory only, between transactions.
    void LetGo(Key key) { records.erase(key); }

    void Write()
    {
        for (const auto& [key, old] : before)
            if (const Record* const record = Find(key))
                database.Run("INSERT INTO " + name + " VALUES (?1, ?2) ON CONFLICT (id) DO UPDATE SET record = ?2",
                             {Format("{0}", key), ToJson(*record)});
            else
                database.Run("DELETE FROM " + name + " WHERE id = ?", {Format("{0}", key)});
    }
    void Keep() { before.clear(); }
    void TakeBack()
    {
        for (auto& [key, old] : before)
            if (old)
                records[key] = std::move(*old);
            else
                records.erase(key);
        before.clear();
    }

private:
    Record& Take(const Database::Row& row)
    try {
        Record record = FromJson<Record>(row.Text(0));
        const Key key = record.Key();
        return records[key] = std::move(record);
    } catch (const JsonError& error) {
        throw JsonError(Format("{0} in {1}: {2}", row.Text(1), name, error.what()));
    }

    Database& database;
    std::string name;
    bool isWhole;
    std::map<Key, Record> records;
    std::map<Key, std::optional<Record>> before; // of those that this transaction has touched
};

} // namespace Server
