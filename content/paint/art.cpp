/*
 * Reads a folder of text files into named materials and named drawings, which are lists of shapes.
 * eachLine() feeds a file line by line to the readers and puts file and line number in front of
 * their errors. A shape line goes through parseShape(), which hands its options to applyOption()
 * and its outline to parsePath(). Material names in shapes are not looked up while reading, so a
 * wrong one shows only when material() is asked for it.
 */
#include "content/paint/art.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <functional>
#include <sstream>
#include <stdexcept>

namespace paint {
namespace {

// How many numbers a step takes, six at most to fit Step::v. parsePath() relies on the throw to
// refuse unknown letters.
int numbersOf(char kind) {
    switch (kind) {
        case 'M':
        case 'L':
            return 2;
        case 'O':
            return 4;
        case 'R':
            return 5;
        case 'C':
            return 6;
        case 'Z':
            return 0;
        default:
            throw std::runtime_error(std::string("no such path step: ") + kind);
    }
}

Colour parseColour(const std::string& text) {
    // The first character is dropped and the rest read as hexadecimal: #ff8000 gives 0xff8000.
    return rgb(static_cast<uint32_t>(std::stoul(text.substr(1), nullptr, 16)));
}

void applyOption(Shape& shape, const std::string& option) {
    if (option == "mirror") return void(shape.mirror = true);
    if (option == "inside") return void(shape.inside = true);
    static const std::map<std::string, double Shape::*> numbers = {
        {"bevel", &Shape::bevel}, {"line", &Shape::line}, {"stroke", &Shape::stroke},
        {"alpha", &Shape::alpha}, {"soft", &Shape::soft}, {"turn", &Shape::turn}};
    const auto equals = option.find('=');
    const auto found = numbers.find(option.substr(0, equals));
    // "line" without a value is found in the table as well, so the equals sign has to be tested
    // too.
    if (equals == std::string::npos || found == numbers.end())
        throw std::runtime_error("unknown option " + option);
    shape.*found->second = std::stod(option.substr(equals + 1));
}

Shape parseShape(const std::string& line) {
    const auto colon = line.find(':');
    if (colon == std::string::npos) throw std::runtime_error("expected MATERIAL [options] : PATH");
    Shape shape;
    std::istringstream words(line.substr(0, colon));
    words >> shape.material;
    for (std::string option; words >> option;) applyOption(shape, option);
    shape.path = parsePath(line.substr(colon + 1));
    return shape;
}

// Calls `use` with every line that says something; adds file and line to what goes wrong.
void eachLine(const std::string& file, const std::function<void(const std::string&)>& use) {
    std::ifstream in(file);
    if (!in) throw std::runtime_error(file + ": can't be read");
    int number = 0;
    for (std::string line; std::getline(in, line);) {
        // Skipped lines count too, so that the number agrees with a text editor.
        ++number;
        if (line.empty() || line[0] == '#') continue;
        try {
            use(line);
        } catch (const std::exception& error) {
            throw std::runtime_error(file + ":" + std::to_string(number) + ": " + error.what());
        }
    }
}

}  // namespace

// Splits at white space, so a letter must stand apart from its numbers. A letter holds until the
// next one: "M 0 0 L 10 0 10 10" gives one M and two L steps.
Path parsePath(const std::string& text) {
    Path path;
    std::istringstream in(text);
    char kind = 0;
    for (std::string word; in >> word;) {
        const bool named = std::isalpha(static_cast<unsigned char>(word[0])) != 0;
        if (named) kind = word[0];
        if (kind == 0) throw std::runtime_error("a path starts with a letter");
        Step step{kind, {}};
        for (int i = 0; i < numbersOf(kind); ++i) {
            if (i == 0 && !named) {
                // Without a letter the word just read is already the first number; the rest come
                // from the stream.
                step.v[0] = std::stod(word);
            } else if (!(in >> step.v[i])) {
                throw std::runtime_error(std::string("a number is missing after ") + kind);
            }
        }
        path.push_back(step);
    }
    return path;
}

Path roundedBox(double x, double y, double width, double height, double corner) {
    return {{'R', {x, y, width, height, corner, 0}}};
}

Art::Art(const std::string& folder) {
    readMaterials(folder + "/materials.txt");
    std::vector<std::string> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder))
        if (entry.path().filename() != "materials.txt") files.push_back(entry.path().string());
    // The order of directory_iterator is unspecified, and "+ NAME" finds only drawings already
    // read, so the sorted file names decide what can be copied where.
    std::sort(files.begin(), files.end());
    for (const std::string& file : files) readDrawings(file);
}

void Art::readMaterials(const std::string& file) {
    eachLine(file, [this](const std::string& line) {
        std::istringstream in(line);
        std::string name, colour;
        Material material;
        in >> name;
        for (Colour& step : material.ramp) {
            in >> colour;
            step = parseColour(colour);
        }
        in >> material.gloss >> material.grain >> material.grainWidth >> material.grainHeight;
        // A failed stream stays failed, so one test here notices a field that was missing earlier.
        if (!in) throw std::runtime_error("expected NAME, four colours, gloss, grain, its width and height");
        materials_[name] = material;
    });
}

// A line "= NAME" begins a drawing, "+ NAME" copies another one into it, every other line is a shape.
void Art::readDrawings(const std::string& file) {
    std::vector<Shape>* current = nullptr;
    eachLine(file, [&](const std::string& line) {
        if (line.compare(0, 2, "= ") == 0) {
            // The pointer stays good while other drawings are added, since std::map does not move
            // its elements.
            current = &drawings_[line.substr(2)];
            if (!current->empty()) throw std::runtime_error("drawn twice: " + line.substr(2));
            return;
        }
        if (current == nullptr) throw std::runtime_error("a shape before the first drawing");
        if (line.compare(0, 2, "+ ") == 0) {
            // A copy, because a drawing may name itself and insert() must not read from the vector
            // it is growing.
            const std::vector<Shape> copy = drawing(line.substr(2));
            current->insert(current->end(), copy.begin(), copy.end());
            return;
        }
        current->push_back(parseShape(line));
    });
}

const Material& Art::material(const std::string& name) const {
    const auto found = materials_.find(name);
    if (found == materials_.end()) throw std::runtime_error("no material " + name);
    return found->second;
}

const std::vector<Shape>& Art::drawing(const std::string& name) const {
    const auto found = drawings_.find(name);
    if (found == drawings_.end()) throw std::runtime_error("no drawing " + name);
    return found->second;
}

// Stops at the first gap: with NAME.1, NAME.2 and NAME.4 the answer is 2.
int Art::variants(const std::string& name) const {
    int count = 0;
    while (has(name + "." + std::to_string(count + 1))) ++count;
    return count;
}

}  // namespace paint
