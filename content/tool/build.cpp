/*
 * Builds the output folder and remakes only what has changed. buildContent reads the sources,
 * groups them by the file or archive they end up in, and gives each of these a recipe, a
 * fingerprint of what goes into it. The Ledger compares recipes with those of the last build; what
 * differs is made in parallel, then come the tables and lists for the server. Closing the ledger
 * comes last, as it deletes leftovers and marks the build as finished.
 */
#include "content/tool/build.h"

#include <atomic>
#include <exception>
#include <filesystem>
#include <fstream>
#include <map>
#include <mutex>
#include <set>
#include <sstream>
#include <stdexcept>
#include <thread>

#include "content/tool/references.h"
#include "content/tool/tables.h"

namespace fs = std::filesystem;

namespace {

constexpr char kResourceRoot[] = "download/plix/mirv/encoderesuniversal_en/";
constexpr char kServerList[] = "download/plix/mirv/server_config.zip";
// The ledger has the first name only after a finished build and the second while one is running.
constexpr char kMade[] = "/.made", kMaking[] = "/.making";

// One file or archive below the output folder. An archive packs what its sources make.
struct Output {
    std::string path;
    std::string inside;  // folder that the archive's entries are relative to; empty: plain files
    // Compared with the ledger; a different value means that the output is made again.
    uint64_t recipe = 0;
    // These point into the list that group was given, which must stay alive and unchanged.
    std::vector<const Source*> sources;
};

// Runs job(i) for every i below count on all cores; passes on the first failure in order.
template <typename Job>
void parallel(size_t count, Job job) {
    std::atomic<size_t> next{0};
    // One slot for each job, so the threads store failures without a lock.
    std::vector<std::exception_ptr> failures(count);
    auto work = [&] {
        for (size_t i; (i = next++) < count;) {
            try {
                job(i);
            } catch (...) {
                // A failure doesn't stop the other jobs; it is kept until all of them are done.
                failures[i] = std::current_exception();
            }
        }
    };
    std::vector<std::thread> threads;
    // Counts from 1 because the calling thread works too. If the number of cores is unknown it is
    // 0, and the caller does everything alone.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) threads.emplace_back(work);
    work();
    for (std::thread& thread : threads) thread.join();
    // Going by index reports the same failure whichever thread was faster.
    for (const std::exception_ptr& failure : failures)
        if (failure) std::rethrow_exception(failure);
}

void writeFile(const std::string& path, const std::string& bytes) {
    fs::create_directories(fs::path(path).parent_path());
    std::ofstream out(path, std::ios::binary);
    // The flush brings out a full disk here; the destructor would swallow that error.
    if (!out.write(bytes.data(), static_cast<std::streamsize>(bytes.size())).flush())
        throw std::runtime_error(path + ": can't be written");
}

// "ui/hub.zip/a.png" belongs to the archive ui/hub.zip, which holds the folder hub/.
std::string ownerOf(const std::string& path) {
    const auto at = path.find(".zip/");
    // The 4 keeps ".zip" in the name: "ui/hub.zip/a.png" gives "ui/hub.zip".
    return at == std::string::npos ? path : path.substr(0, at + 4);
}

// Large pictures are asked for as "a_big.zip" where the resource is "a.zip".
std::string withoutSize(std::string path) {
    const std::string mark = "_big.zip";
    const auto at = path.rfind(mark);
    // Counts only at the very end of the path, so "a_big.zip/b" stays as it is.
    if (at != std::string::npos && at + mark.size() == path.size()) path.replace(at, mark.size(), ".zip");
    return path;
}

std::string folderOf(const std::string& path) {
    // The slash stays with the folder, so a path is always its folder plus its name.
    const auto slash = path.rfind('/');
    return slash == std::string::npos ? "" : path.substr(0, slash + 1);
}

// The device shows them, and their pictures, straight from the server.
bool isWebPage(const std::string& path) { return folderOf(path) == "broadcast/"; }

// For the archive "ui/hub.zip" the path "ui/hub.zip/a.png" becomes "hub/a.png".
std::string entryName(const std::string& archive, const std::string& path) {
    const std::string name = archive.substr(folderOf(archive).size());
    return name.substr(0, name.size() - 4) + path.substr(archive.size());
}

// What was made last time: recipe and the files it gave. A build may be stopped, and its change taken back:
// until the end, what it writes counts as made of nothing known, and the ledger has another name, so that the
// next build begins whatever the times of the sources are.
class Ledger {
  public:
    explicit Ledger(const std::string& out) : out_(out) {
        fs::create_directories(out);
        // A finished ledger takes precedence. Without one, what a stopped build left under the
        // working name is read.
        if (fs::exists(out + kMade)) fs::rename(out + kMade, out + kMaking);
        std::ifstream in(out + kMaking);
        for (std::string line; std::getline(in, line);) {
            // Each line holds recipe, owner and files with blanks between them, so paths must not
            // contain blanks.
            std::istringstream words(line);
            std::string owner, file;
            uint64_t recipe = 0;
            words >> recipe >> owner;
            // An owner may have several lines after a stopped build. The last recipe counts, but
            // the files of all lines add up, so that close can delete each of them.
            Entry& entry = before_[owner];
            entry.recipe = recipe;
            while (words >> file) entry.files.push_back(file);
        }
        // Appending keeps the old lines for the next build in case this one stops.
        making_.open(out + kMaking, std::ios::app);
        making_ << '\n';  // a full disk may have cut the last line
    }

    // Takes no lock, so it must not run while other threads call making. It checks that the files
    // exist, not what is in them.
    bool isFresh(const Output& output) {
        const auto found = before_.find(output.path);
        if (found == before_.end() || found->second.recipe != output.recipe) return false;
        for (const std::string& file : found->second.files)
            if (!fs::exists(out_ + "/" + file)) return false;
        // Without this, close would take the files for leftovers and delete them.
        now_[output.path] = found->second;
        return true;
    }

    // To be told before the files are written.
    void making(const Output& output, const std::vector<std::string>& files) {
        // Worker threads come here at the same time.
        const std::lock_guard<std::mutex> lock(mutex_);
        // Recipe 0 stands for unknown: should the build stop now, the next one finds a difference
        // and makes the output again.
        making_ << "0 " << output.path;
        for (const std::string& file : files) making_ << ' ' << file;
        // endl also flushes, so the line has left the program before the first file changes.
        if (!(making_ << std::endl)) throw std::runtime_error(out_ + kMaking + ": can't be written");
        // The real recipe stays in memory until close writes it.
        now_[output.path] = {output.recipe, files};
    }

    // Deletes what no source makes any more and remembers the rest.
    void close() {
        std::set<std::string> kept;
        std::ostringstream text;
        for (const auto& [owner, entry] : now_) {
            text << entry.recipe << ' ' << owner;
            for (const std::string& file : entry.files) {
                text << ' ' << file;
                // Two outputs that claim the same file would overwrite each other, so the build
                // fails here, before anything is deleted.
                if (!kept.insert(file).second)
                    throw std::runtime_error(owner + ": another source also makes " + file);
            }
            text << '\n';
        }
        // What is left of a cut line may name a folder.
        for (const auto& [owner, entry] : before_)
            for (const std::string& file : entry.files)
                if (kept.count(file) == 0 && fs::is_regular_file(out_ + "/" + file))
                    fs::remove(out_ + "/" + file);
        writeFile(out_ + kMaking, text.str());
        // The rename comes after the whole text is written, so the finished name never stands for
        // half a ledger.
        fs::rename(out_ + kMaking, out_ + kMade);
    }

  private:
    struct Entry {
        uint64_t recipe = 0;
        std::vector<std::string> files;
    };
    std::string out_;
    std::ofstream making_;
    std::map<std::string, Entry> before_, now_;
    std::mutex mutex_;
};

void refuseTwins(const std::vector<Source>& sources) {
    std::map<std::string, std::string> seen;
    for (const Source& source : sources) {
        // emplace keeps the first entry, so the message can name both places.
        const auto [twin, fresh] = seen.emplace(source.path, source.where);
        if (!fresh)
            throw std::runtime_error(source.where + ": " + source.path + " is already made by " +
                                     twin->second);
    }
}

std::map<std::string, Output> group(const std::vector<Source>& sources, uint64_t salt) {
    std::map<std::string, Output> outputs;
    for (const Source& source : sources) {
        const std::string owner = ownerOf(source.path);
        Output& output = outputs[owner];
        output.path = owner;
        if (owner != source.path) output.inside = owner;
        // Each source is mixed into the value so far, so a changed, added or moved source changes
        // the recipe. The salt enters each time, so a new salt changes the recipes of all outputs.
        output.recipe = fingerprint(source.path + ' ' + std::to_string(source.recipe), output.recipe ^ salt);
        output.sources.push_back(&source);
    }
    return outputs;
}

std::vector<File> makeAll(const Output& output) {
    std::vector<std::vector<File>> parts(output.sources.size());
    for (size_t i = 0; i < parts.size(); ++i) {
        try {
            parts[i] = output.sources[i]->make();
        } catch (const std::exception& error) {
            // Adds the place in the sources, which the error itself may not know.
            throw std::runtime_error(output.sources[i]->where + ": " + output.sources[i]->path + ": " +
                                     error.what());
        }
    }
    std::vector<File> files;
    for (std::vector<File>& part : parts) std::move(part.begin(), part.end(), std::back_inserter(files));
    return files;
}

void write(const Output& output, const std::string& out, const std::string& root, Ledger& ledger) {
    // Makes everything before the ledger or the disk is touched; a source that fails leaves the
    // old output as it was.
    std::vector<File> files = makeAll(output);
    if (!output.inside.empty()) {
        for (File& file : files) file.path = entryName(output.inside, file.path);
        ledger.making(output, {root + output.path});
        fs::create_directories(fs::path(out + "/" + root + output.path).parent_path());
        return writeArchive(out + "/" + root + output.path, files);
    }
    std::vector<std::string> paths;
    for (const File& file : files) paths.push_back(root + file.path);
    ledger.making(output, paths);
    for (const File& file : files) writeFile(out + "/" + root + file.path, file.bytes);
}

// A table or list on the server: an archive with one entry named like itself.
Source served(const std::string& path, const std::string& name, const std::string& where,
              const std::string& text) {
    // Name and text are copied into the function because it runs after the arguments are gone.
    return {path, where, fingerprint(text), [name, text] { return std::vector<File>{{name, text}}; }};
}

std::vector<Source> servedTexts(const std::string& content, const std::vector<Table>& tables) {
    std::vector<Source> texts;
    const std::string folder = std::string(kResourceRoot) + "json/";
    for (const Table& table : tables)
        texts.push_back(served(folder + table.name + ".zip", table.name, table.file + ":1", table.text));
    if (!tables.empty())
        texts.push_back(served(folder + "version.zip", "version", content, versionList(tables)));
    const std::string servers = content + "/server_config.json";
    // The server list is optional; without the file nothing is served for it.
    if (fs::exists(servers))
        texts.push_back(served(kServerList, "server_config", servers + ":1", readFile(servers)));
    return texts;
}

// The set sorts the paths. A folder lists its files in no fixed order, and the salt depends on the
// order in which they are read.
std::set<fs::path> filesIn(const std::string& folder) {
    if (!fs::exists(folder)) return {};
    return {fs::directory_iterator(folder), fs::directory_iterator()};
}

uint8_t tableMask(const std::string& content) {
    std::ifstream in(content + "/settings.json");
    Json::Value settings;
    Json::CharReaderBuilder reader;
    std::string errors;
    if (!Json::parseFromStream(reader, in, &settings, &errors) || !settings["table_mask"].isString())
        throw std::runtime_error(content + "/settings.json: table_mask is missing " + errors);
    // Read as hexadecimal: "1a" gives 26. The cast keeps just the lowest eight bits.
    return static_cast<uint8_t>(std::stoul(settings["table_mask"].asString(), nullptr, 16));
}

void writeServedTexts(const std::vector<Source>& texts, const std::string& out, Ledger& ledger,
                      BuildReport& report) {
    for (const Source& text : texts) {
        // Only path and recipe matter here, since the ledger looks at nothing else.
        const Output output{text.path, "", text.recipe, {}};
        if (ledger.isFresh(output)) {
            ++report.kept;
            continue;
        }
        fs::create_directories(fs::path(out + "/" + text.path).parent_path());
        const std::vector<File> files = text.make();
        // The same text is also written unpacked. Both files go into the ledger, so if either is
        // missing both are written again.
        const std::string plain = "tables/" + files.front().path + ".json";
        ledger.making(output, {text.path, plain});
        writeArchive(out + "/" + text.path, files);
        writeFile(out + "/" + plain, files.front().bytes);
        ++report.written;
    }
}

}  // namespace

BuildReport buildContent(const std::string& content, const std::string& out, const std::string& toolMark) {
    const Workshop shop{paint::Art(content + "/art"), content + "/motions", content + "/views",
                        content + "/maps", tableMask(content)};
    // A different mark of the tool changes the salt and with it the recipe of each output that
    // group forms.
    uint64_t salt = fingerprint(toolMark);
    for (const char* folder : {"/art", "/motions", "/views", "/maps"})
        for (const fs::path& file : filesIn(content + folder))
            salt = fingerprint(readFile(file.string()), salt);
    std::vector<Source> sources = readLists(content + "/lists", shop);
    for (Source& file : readFiles(content + "/files", shop)) sources.push_back(std::move(file));
    for (Source& map : readMaps(content + "/maps", shop)) sources.push_back(std::move(map));
    // Has to come before grouping, where two sources with one path would end up in the same
    // output.
    refuseTwins(sources);

    std::vector<Table> tables = readTables(content + "/tables");
    const std::map<std::string, Resource> resources = resourcesOf(tables);
    const std::map<std::string, Output> outputs = group(sources, salt);
    std::map<std::string, uint64_t> recipes;
    for (const auto& [path, resource] : resources) {
        const auto found = outputs.find(path);
        // A table that names a resource without a source stops the build before anything is
        // written.
        if (found == outputs.end()) throw std::runtime_error(resource.where + ": nothing makes " + path);
        recipes[path] = found->second.recipe;
    }
    checkReferences(content, sources, tables);
    // Needs the recipes gathered above, and must come before servedTexts, which takes its texts
    // and the version list from these tables.
    numberResources(tables, recipes);

    // Opening the ledger renames the finished one, so it waits until the checks have passed;
    // refused content leaves the last build's ledger in place.
    Ledger ledger(out);
    std::vector<const Output*> stale;
    for (const auto& [path, output] : outputs)
        if (!ledger.isFresh(output)) stale.push_back(&output);
    parallel(stale.size(), [&](size_t i) {
        // A large picture follows its resource: "a_big.zip" is looked up as "a.zip" and goes to
        // the same root.
        const auto resource = resources.find(withoutSize(stale[i]->path));
        const bool download =
            isWebPage(stale[i]->path) || (resource != resources.end() && resource->second.download);
        write(*stale[i], out, download ? kResourceRoot : "assets/", ledger);
    });
    // The served texts add themselves to both counts afterwards.
    BuildReport report{static_cast<int>(stale.size()), static_cast<int>(outputs.size() - stale.size())};
    writeServedTexts(servedTexts(content, tables), out, ledger, report);
    // Reached only when everything was written. After a failure the ledger keeps its working name,
    // and the next build goes on from there.
    ledger.close();
    return report;
}
