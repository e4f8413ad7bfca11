#pragma once

#include "base/Guid.h"

#include <filesystem>
#include <memory>
#include <variant>
#include <vector>

namespace Server {

using Bytes = std::vector<uint8_t>;

/// The one file in which everything is kept. A transaction begins with the first statement; values are always bound.
///
///     database.Run("DELETE FROM tokens WHERE account = ?", {id.ToString()});
///     database.Commit();
class Database {
public:
    using Value = std::variant<int64_t, std::string, Bytes>;
    struct Row {
        std::vector<Value> values;

        int64_t Number(size_t column) const { return std::get<int64_t>(values.at(column)); }
        const std::string& Text(size_t column) const { return std::get<std::string>(values.at(column)); }
        const Bytes& Blob(size_t column) const { return std::get<Bytes>(values.at(column)); }
        Guid Id(size_t column) const { return Guid::Parse(Text(column)).value(); }
    };

    /// Makes the file or brings it up to date. One that is in use, damaged or newer is left alone, and a sentence is thrown.
    explicit Database(const std::filesystem::path& file);
    ~Database();

    std::vector<Row> Run(const std::string& statement, const std::vector<Value>& values = {});
    void Commit();
    void Rollback();

    size_t statementsRun = 0;

private:
    struct Inside;
    std::unique_ptr<Inside> inside;
};

} // namespace Server
