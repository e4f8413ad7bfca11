#pragma once

#include "base/SmallMap.h"

#include <string>
#include <string_view>
#include <variant>

/// Tables as text: a row a line, commas between the cells, quotes around cells that hold commas, and the names of the columns in the
/// first row.
namespace CSVReader {

/// By column. A quoted cell may go on over several lines, and "" in it is one quote. Throws when a quoted cell does not end with its
/// quote, or a row is shorter than the first one.
using Row = SmallMap<std::string, std::string>;
std::vector<Row> Read(std::string_view text);

/// The simple way: a row never takes more than one line, what looks like a number is one, and rows without a first cell are left
/// out. Never throws.
using Value = std::variant<int32_t, float, std::string>;
std::vector<SmallMap<std::string, Value>> ReadOriginal(std::string_view text);

} // namespace CSVReader
