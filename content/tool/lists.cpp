// Reads the lists: one row a picture or sound: PATH SIZE KIND WORDS.
#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <iomanip>
#include <map>
#include <sstream>
#include <stdexcept>

#include "content/paint/font.h"
#include "content/paint/land.h"
#include "content/paint/painter.h"
#include "content/paint/sheet.h"
#include "content/sound/sound.h"
#include "content/tool/animation.h"
#include "content/tool/range.h"
#include "content/tool/source.h"

namespace {

struct Row {
    std::string path, size, kind, words;
};

// The search goes on behind the inserted text, so a replacement that contains `from` is not
// replaced again. `from` must not be empty.
std::string replaced(std::string text, const std::string& from, const std::string& to) {
    for (size_t at = 0; (at = text.find(from, at)) != std::string::npos; at += to.size())
        text.replace(at, from.size(), to);
    return text;
}

// The sizes of ordinary buttons, by name.
std::string sizeOf(const std::string& size) {
    // Other texts pass through unchanged, because this column also holds sizes like 64x32, seconds
    // of sound and font sizes.
    return size == "small" ? "110x50" : size == "usual" ? "160x60" : size == "main" ? "200x70" : size;
}

// "walk_[01-08].png" stands for eight rows; "@" in their words is the number.
std::vector<Row> expand(const Row& row) {
    // For "walk_[01-08].png" the range starts at "01" and has size 8. Step 2 gives "walk_03.png",
    // "@" becomes 3 without its zero, and the words gain "frame=2 frames=8". A row without a range
    // comes back alone and gets no frame words.
    const Range range = rangeIn(row.path);
    if (range.size == 0) return {row};
    std::vector<Row> rows;
    for (int i = 0; i < range.size; ++i) {
        Row one = row;
        one.path = atStep(row.path, range, i);
        one.words = replaced(row.words, "@", std::to_string(std::stoi(range.first) + i)) +
                    " frame=" + std::to_string(i) + " frames=" + std::to_string(range.size);
        rows.push_back(one);
    }
    return rows;
}

// Rows that several pictures of one thing share: "define NAME", then indented rows. A line that begins with
// NAME stands for them, with $1 its number, $2 its quoted name and $3 its other words.
class Definitions {
  public:
    // False: the line is a row of its own.
    bool take(const std::string& line, std::vector<std::string>& rows) {
        // The caller skips empty lines, so there is a first character to look at.
        if (line[0] == ' ') {
            if (!open_) throw std::runtime_error("an indented row belongs below a definition");
            open_->push_back(line);
            return true;
        }
        // A line that starts at the margin closes the definition above it, whatever the line turns
        // out to be.
        open_ = nullptr;
        std::istringstream in(line);
        std::string name, number, text, words;
        in >> name >> number >> std::ws;
        if (name == "define") {
            // For "define NAME" the second word is the name, read into `number`. The pointer stays
            // good while other names are added, since a std::map doesn't move its elements.
            // Defining a name again adds rows to those it already has.
            open_ = &known_[number];
            return true;
        }
        const auto found = known_.find(name);
        if (found == known_.end()) return false;
        // The quoted name is optional; without one, $2 becomes a pair of empty quotes.
        if (in.peek() == '"') in >> std::quoted(text) >> std::ws;
        std::getline(in, words);
        // The row is copied, so the definition stays intact for its next use. The order counts:
        // text put in for $1 or $2 is still searched for the later signs, while the words put in
        // for $3 are not searched again.
        for (std::string row : found->second) {
            row = replaced(row, "$1", number);
            row = replaced(row, "$2", '"' + text + '"');
            rows.push_back(replaced(row, "$3", words));
        }
        return true;
    }

  private:
    std::map<std::string, std::vector<std::string>> known_;
    std::vector<std::string>* open_ = nullptr;
};

paint::Request requestOf(const Row& row) {
    paint::Request request{row.path, row.kind, 0, 0, Words(row.words)};
    char cross = 0;
    std::istringstream size(row.size);
    // "64x32" is read as a number, a sign and a number. Both sides must lie between 1 and 4096.
    if (!(size >> request.width >> cross >> request.height) || cross != 'x' || request.width < 1 ||
        request.height < 1 || request.width > 4096 || request.height > 4096)
        throw std::runtime_error("expected a size like 64x32, not " + row.size);
    return request;
}

std::vector<File> makePicture(const paint::Request& request,
                              const std::function<void(paint::Canvas&)>& paint) {
    paint::Canvas canvas(request.width, request.height);
    paint(canvas);
    // Only the ending ".jpg" chooses JPEG; any other name gets PNG bytes.
    return {{request.name,
             std::filesystem::path(request.name).extension() == ".jpg" ? canvas.jpg() : canvas.png()}};
}

// Chooses by kind how a row's bytes are made, and returns a closure that does the work later. What
// is parsed or checked before the return fails while the list is read, and Lists::read then adds
// the file and line. The closures copy the row or its request but refer to the shop or its art, so
// the shop must outlive them.
std::function<std::vector<File>()> makerOf(const Row& row, const Workshop& shop) {
    const paint::Art& art = shop.art;
    if (row.kind == "sound" || row.kind == "music") {
        const double seconds = std::stod(row.size);
        return [=] {
            return std::vector<File>{{row.path, sound::make(row.kind, seconds, Words(row.words))}};
        };
    }
    if (row.kind == "motion")
        return [=, &shop] {
            Words words(row.words);
            // shift() works on a Words object of its own, so fitMotion below still gets the row's
            // full words, with the motion's name among them.
            const std::string motion = readFile(shop.motions + "/" + words.shift() + ".json");
            return makeAnimation(row.path, fitMotion(motion, std::stod(row.size), row.words), shop.art);
        };
    if (row.kind == "font")
        return [=, &art] { return paint::makeFont(row.path, std::stoi(row.size), Words(row.words), art); };
    if (row.kind == "view" || row.kind == "battlefield")
        return [request = requestOf(row), &shop] {
            const std::string& folder = request.kind == "view" ? shop.views : shop.maps;
            const std::string land = readFile(folder + "/" + request.words.plain().at(0) + ".txt");
            return makePicture(request, [&](paint::Canvas& canvas) {
                paint::paintView(canvas, request, paint::Land(land), shop.art);
            });
        };
    // The kinds with makers of their own have returned by now; what is left must be known to the
    // painter.
    if (!paint::isPictureKind(row.kind)) throw std::runtime_error("no kind is called " + row.kind);
    const paint::Request request = requestOf(row);
    return [=, &art] {
        return makePicture(request,
                           [&](paint::Canvas& canvas) { paint::paintPicture(canvas, request, art); });
    };
}

// Pictures below a folder NAME.sheet share one picture NAME.png and its frame list NAME.plist.
struct Sheet {
    // The place of the first row that put a picture on this sheet, used in messages about the
    // whole sheet.
    std::string where;
    uint64_t recipe = 0;
    std::vector<paint::Request> frames;
};

// Collects the rows of all list files. Call read() for one file after another, then finish() once,
// as it moves the sources out. Definitions outlive the file they stand in, so a later file can use
// those of an earlier one.
class Lists {
  public:
    explicit Lists(const Workshop& shop) : shop_(shop) {}

    void read(const std::string& file) {
        std::ifstream in(file);
        int number = 0;
        for (std::string line; std::getline(in, line);) {
            ++number;
            if (line.empty() || line[0] == '#') continue;
            const std::string where = file + ":" + std::to_string(number);
            try {
                std::vector<std::string> rows;
                // A definition, its indented rows and the uses of its name are all taken, the
                // first two without yielding rows. Any other line stands for itself.
                if (!definitions_.take(line, rows)) rows = {line};
                for (const std::string& row : rows) addLine(row, where);
            } catch (const std::exception& error) {
                throw std::runtime_error(where + ": " + error.what());
            }
        }
    }

    std::vector<Source> finish() {
        // Sheets can only become sources here, after the last file, because rows anywhere in the
        // lists may add frames to them.
        for (const auto& [name, sheet] : sheets_) {
            auto make = [path = name, frames = sheet.frames, &art = shop_.art] {
                return paint::makeSheet(path, frames, art);
            };
            sources_.push_back({name + ".plist", sheet.where, sheet.recipe, make});
        }
        return std::move(sources_);
    }

  private:
    void addLine(const std::string& line, const std::string& where) {
        std::istringstream in(line);
        Row row;
        in >> row.path >> row.size >> row.kind >> std::ws;
        row.size = sizeOf(row.size);
        std::getline(in, row.words);
        // The kind is the third word, so it is empty when any of the three is missing. The words
        // after it may be absent.
        if (row.kind.empty()) throw std::runtime_error("expected PATH SIZE KIND WORDS");
        for (const Row& one : expand(row)) addRow(one, where);
    }

    void addRow(const Row& row, const std::string& where) {
        // The recipe covers the row after ranges and size names are resolved: giving "small"
        // another size changes the recipes of the rows that use it.
        const uint64_t recipe = fingerprint(row.path + ' ' + row.size + ' ' + row.kind + ' ' + row.words);
        const std::string mark = ".sheet/";
        const auto at = row.path.find(mark);
        if (at == std::string::npos) {
            sources_.push_back({row.path, where, recipe, makerOf(row, shop_)});
            return;
        }
        // "ui/a.sheet/b.png" becomes frame "b.png" of sheet "ui/a", which finish() turns into the
        // source "ui/a.plist".
        Sheet& sheet = sheets_[row.path.substr(0, at)];
        if (sheet.where.empty()) sheet.where = where;
        // Chained from row to row, so adding, removing, changing or reordering frames gives the
        // sheet a new recipe.
        sheet.recipe = fingerprint(std::to_string(recipe), sheet.recipe);
        paint::Request frame = requestOf(row);
        frame.name = row.path.substr(at + mark.size());
        sheet.frames.push_back(frame);
    }

    const Workshop& shop_;
    std::vector<Source> sources_;
    std::map<std::string, Sheet> sheets_;
    Definitions definitions_;
};

}  // namespace

std::vector<Source> readLists(const std::string& folder, const Workshop& shop) {
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        files.push_back(entry.path().string());
    // File order decides which definitions are known when a row is read and in what order frames
    // join a sheet, so it must not depend on the directory.
    std::sort(files.begin(), files.end());
    Lists lists(shop);
    for (const std::string& file : files) lists.read(file);
    return lists.finish();
}
