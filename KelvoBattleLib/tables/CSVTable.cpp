#include "KelvoBattleLib/tables/CSVTable.h"

#include <algorithm>

#include "KelvoBattleLib/tables/Cells.h"
#include "KelvoBattleLib/tables/CsvParser.h"
#include "TovakCoreLib/base/Format.h"

namespace KelvoBattleLib {
namespace {

std::string columnLetters(int column) {
  if (column < 26) return {char('A' + column)};
  return {char('A' - 1 + column / 26), char('A' + column % 26)};
}

// A record of the text, with its number.
struct Line {
  std::vector<std::string> cells;
  int number = -1;
  int inText = 0;  // line of the text
};

class CSVLineReader final : public Cells {
 public:
  CSVLineReader(std::string_view csv, const detail::RowType& type, const CSVOptions& options)
      : Cells(options.strict), parser_(csv, options.braces), type_(type) {
    if (options.headers) ended_ = !parser_.parseLine(header_), ++next_.number;
    fetch();
  }

  // Returns the next row, or null at the end of the text.
  Ref<CSVTableData> nextRow() {
    while (!ended_ && continues(next_)) fetch();  // skips lines that the previous row didn't read
    if (ended_) return nullptr;
    begin();
    keyNumber_ = line_.number;
    keyLine_ = line_.inText;
    key_ = line_.cells.empty() ? "" : line_.cells[0];
    reset();
    dropped_ = false;
    firstLine_ = true;
    return row_ = type_.make();
  }
  bool isRowValid() const { return !dropped_ && type_.isValid(*row_); }
  std::string_view lastValue() const { return lastValue_; }
  // Returns whether the line has a value after the last column that is read, and makes it the last value.
  bool hasMore() {
    while (!atLineEnd())
      if (!(lastValue_ = line_.cells[column_++]).empty()) return true;
    return false;
  }
  void reportErrorsAtKey() {  // reports further errors at the row's key instead of its last cell
    line_.number = keyNumber_;
    line_.inText = keyLine_;
    column_ = 1;
    lastValue_ = key_;
  }

  bool reading() const override { return true; }
  bool nextLine() override {
    if (dropped_ || ended_ || !continues(next_)) return false;
    begin();
    firstLine_ = false;
    skip(1);
    return true;
  }
  bool atLineEnd() const override { return dropped_ || column_ >= int(line_.cells.size()); }
  bool nextIsEmpty() const override { return atLineEnd() || line_.cells[column_].empty(); }
  bool lineIsEmpty() const override { return std::ranges::all_of(line_.cells, &std::string::empty); }
  void skipRow() override { dropped_ = true; }
  int lineNumber() const override { return line_.number + 1; }
  int lineInText() const { return line_.inText; }
  std::string column() const {
    auto letters = columnLetters(std::max(column_ - 1, 0));
    return column_ > 0 && column_ <= int(header_.size()) ? letters + " (" + header_[column_ - 1] + ")" : letters;
  }
  std::string position() const override {
    return std::string(type_.name) + ' ' + std::to_string(lineNumber()) + ',' + columnLetters(column_ - 1);
  }

 private:
  std::string_view take() override {
    if (firstLine_ && column_ == 1 && type_.keyFirst && !type_.isValid(*row_)) dropped_ = true;
    if (atLineEnd()) return lastValue_ = {};
    return lastValue_ = line_.cells[column_++];
  }
  void put(std::string_view) override {}

  bool continues(const Line& line) const { return type_.multiLine && (line.cells[0].empty() || line.cells[0] == "0"); }
  void begin() {
    std::swap(line_, next_);
    next_.number = line_.number;
    column_ = 0;
    lastValue_ = {};
    fetch();
  }
  void fetch() {
    do {
      ended_ = ended_ || !parser_.parseLine(next_.cells);
      next_.inText = parser_.line();
      ++next_.number;
    } while (!ended_ && type_.multiLine && (next_.cells.empty() || next_.cells[0].starts_with('#')));
  }

  CsvParser parser_;
  const detail::RowType& type_;
  std::vector<std::string> header_;
  Line line_, next_;
  bool ended_ = false;
  std::string_view lastValue_;
  int keyNumber_ = 0, keyLine_ = 0;  // numbers of the row's first line
  std::string key_;
  Ref<CSVTableData> row_;
  bool dropped_ = false;
  bool firstLine_ = true;
};

}  // namespace

std::string toText(const TableException& failure) {
  return std::string(failure.tableName) + ' ' + failure.path + " at " + failure.position + " value '" + failure.value +
         "': " + messageOf(failure.e);
}

std::string describe(const TableException& failure) {
  return format("{0}:{1}: column {2} is '{3}': {4}", failure.path, failure.line, failure.column, failure.value,
                messageOf(failure.e));
}

void detail::readRows(std::string_view csv, std::string_view path, const RowType& type, const CSVOptions& options,
                      const OnTableException& onException, const std::function<void(CSVTableData*)>& add) {
  CSVLineReader line(csv, type, options);
  while (auto row = line.nextRow()) {
    bool failed = false;
    auto attempt = [&](auto step) {
      try {
        step();
      } catch (...) {
        if (std::exchange(failed, true)) return;
        onException({type.name, std::string(path), line.position(), std::string(line.lastValue()),
                     std::current_exception(), line.lineInText(), line.column()});
      }
    };
    attempt([&] {
      row->sync(line);
      if (options.strict && !type.multiLine && line.isRowValid() && line.hasMore())
        throw Error("the table has no such column");
    });
    // The data compiler keeps bad rows, since it would otherwise report each reference to them as a further error.
    if (failed && !options.strict ? type.multiLine : line.isRowValid()) {
      line.reportErrorsAtKey();
      attempt([&] { row->afterColumns(); });
      if (!failed || type.multiLine || options.strict) attempt([&] { add(row.get()); });
    }
    if (failed && !options.strict) break;
  }
}

}  // namespace KelvoBattleLib
