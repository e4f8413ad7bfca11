/*
 * Turns text into rows keyed by the names in the first line, in two independent ways. Read sends a
 * Scanner through the whole text, so a quoted cell may hold commas and line ends, and text behind
 * a closing quote throws. ReadOriginal cuts the text into lines first, then each line into cells
 * by counting quotes, and makes numbers of what can be read as such. Both leave it to LineEnd to
 * say how long a line end is.
 */
#include "client/core/utilities/CSVReader.h"

#include "base/Format.h"
#include "base/Text.h"

#include <charconv>
#include <stdexcept>

namespace {

bool EndsLine(char letter) { return letter == '\n' || letter == '\r'; }

/// How many letters the line end at the place takes; 0 when there is none. \r\n and \n\r are one.
size_t LineEnd(std::string_view text, size_t at)
{
    if (at >= text.size() || !EndsLine(text[at])) return 0;
    // Two equal letters are two line ends: "\n\n" gives 1, so the empty line in between is not
    // lost.
    return at + 1 < text.size() && EndsLine(text[at + 1]) && text[at + 1] != text[at] ? 2 : 1;
}

/// Takes the cells of a text apart, one after the other.
class Scanner {
public:
    explicit Scanner(std::string_view text) : text(text) {}

    // Each turn takes one cell and the separator behind it. A line end at the very end adds no
    // row, but an empty line in the middle becomes a row with one empty cell. Spaces before a cell
    // are dropped; those behind a plain one stay.
    std::vector<std::vector<std::string>> Read()
    {
        while (SkipSpaces(), at < text.size()) {
            const std::string cell = text[at] == '"' ? ReadQuoted() : ReadPlain();
            // EndCell only counts the row up; the row itself is made here, with its first cell.
            // That is why the error text in ReadQuoted has to check whether it exists.
            if (rows.size() <= row) rows.resize(row + 1);
            rows[row].push_back(cell);
            EndCell();
        }
        return std::move(rows);
    }

private:
    void SkipSpaces() { at = std::min(text.find_first_not_of(' ', at), text.size()); }

    std::string ReadPlain()
    {
        const size_t start = at;
        at = std::min(text.find_first_of(",\r\n", at), text.size());
        std::string cell(text.substr(start, at - start));
        // The step past the quote that stays keeps it from being paired again: x"""" becomes x""
        // and not x".
        for (size_t pair = 0; (pair = cell.find("\"\"", pair)) != cell.npos; ++pair) cell.erase(pair, 1);
        return cell;
    }

    std::string ReadQuoted()
    {
        std::string cell;
        for (++at; at < text.size(); ++at) {
            // A quote moves on to the next letter. If that is a quote as well, it is added once;
            // otherwise the cell is over, and the place is already behind the closing quote.
            // "a""b",c gives a"b and stops at the comma.
            if (text[at] == '"' && (++at == text.size() || text[at] != '"')) break;
            cell += text[at];
        }
        SkipSpaces();
        if (at < text.size() && text[at] != ',' && !LineEnd(text, at))
            throw std::runtime_error(Format("String continues after quotation end row {0} column {1} index {2}", row,
                                            rows.size() > row ? rows[row].size() : 0, CountLetters(text.substr(0, at))));
        return cell;
    }

    void EndCell()
    {
        if (at == text.size()) return;
        if (const size_t end = LineEnd(text, at)) {
            at += end;
            ++row;
        } else if (++at == text.size()) // a comma, and an empty cell behind it
            rows[row].emplace_back();
    }

    std::string_view text;
    size_t at = 0;
    size_t row = 0;
    std::vector<std::vector<std::string>> rows;
};

// There is at least one line, even for an empty text, and ReadOriginal relies on that for its
// names. A line end at the end gives an empty last line, which is skipped there.
std::vector<std::string_view> SplitLines(std::string_view text)
{
    std::vector<std::string_view> lines;
    for (;;) {
        const size_t end = std::min(text.find_first_of("\r\n"), text.size());
        lines.push_back(text.substr(0, end));
        if (end == text.size()) return lines;
        text.remove_prefix(end + LineEnd(text, end));
    }
}

/// At the commas that have an even number of quotes behind them, which is to say, outside of quotes.
std::vector<std::string> SplitCells(std::string_view line)
{
    std::vector<std::string> cells(1);
    auto quotesBehind = std::count(line.begin(), line.end(), '"');
    for (const char letter : line) {
        // In a,"b,c" the first comma has two quotes behind it and separates; the second has one
        // and stays in the cell. The quotes are kept until Clean.
        quotesBehind -= letter == '"';
        if (letter == ',' && quotesBehind % 2 == 0)
            cells.emplace_back();
        else
            cells.back() += letter;
    }
    return cells;
}

std::string Clean(std::string cell)
{
    cell.erase(0, std::min(cell.find_first_not_of('"'), cell.size()));
    // For a cell of nothing but quotes, npos + 1 is 0, and the cell ends up empty.
    cell.erase(cell.find_last_not_of('"') + 1);
    std::erase(cell, '\\');
    return cell;
}

template<class T> bool ReadNumber(const std::string& text, CSVReader::Value& value)
{
    T number{};
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The whole cell has to be used up, so "12 apples" stays a text. Without a number the value is
    // left untouched.
    const bool isNumber = error == std::errc() && end == text.data() + text.size();
    if (isNumber) value = number;
    return isNumber;
}

} // namespace

std::vector<CSVReader::Row> CSVReader::Read(std::string_view text)
{
    const std::vector<std::vector<std::string>> cells = Scanner(text).Read();
    std::vector<Row> rows;
    for (size_t i = 1; i < cells.size(); ++i) {
        Row& row = rows.emplace_back();
        // A row that is too short throws here, through at(); cells beyond the last name are
        // ignored.
        for (size_t column = 0; column < cells[0].size(); ++column) row[cells[0][column]] = cells[i].at(column);
    }
    return rows;
}

std::vector<SmallMap<std::string, CSVReader::Value>> CSVReader::ReadOriginal(std::string_view text)
{
    const std::vector<std::string_view> lines = SplitLines(text);
    const std::vector<std::string> names = SplitCells(lines[0]);
    std::vector<SmallMap<std::string, Value>> rows;
    for (size_t i = 1; i < lines.size(); ++i) {
        const std::vector<std::string> cells = SplitCells(lines[i]);
        // Tested before Clean, so a first cell written as "" keeps its row.
        if (cells[0].empty()) continue;
        SmallMap<std::string, Value>& row = rows.emplace_back();
        for (size_t column = 0; column < std::min(names.size(), cells.size()); ++column) {
            const std::string cell = Clean(cells[column]);
            Value value = cell;
            // Whole numbers come first: 3 is an int32_t, 3.5 a float, and 3000000000, too large
            // for int32_t, a float as well.
            if (!ReadNumber<int32_t>(cell, value)) ReadNumber<float>(cell, value);
            row[Clean(names[column])] = std::move(value);
        }
    }
    return rows;
}
