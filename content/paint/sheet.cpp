#include "content/paint/sheet.h"

#include <algorithm>
#include <cmath>
#include <sstream>

namespace paint {
namespace {

constexpr int kGap = 2;  // keeps neighbours out of smoothed edges

struct Spot {
    int x, y;
};

// Rows of frames from left to right, as wide as makes the whole about square.
std::vector<Spot> arrange(const std::vector<Request>& frames, int& width, int& height) {
    double area = 0;
    int widest = 0;
    for (const Request& frame : frames) {
        area += static_cast<double>(frame.width + kGap) * (frame.height + kGap);
        widest = std::max(widest, frame.width);
    }
    const int limit = std::max(widest, static_cast<int>(std::sqrt(area) * 1.1));
    std::vector<Spot> spots;
    int x = 0, y = 0, tall = 0;
    width = 0;
    for (const Request& frame : frames) {
        if (x > 0 && x + frame.width > limit) {
            x = 0;
            y += tall + kGap;
            tall = 0;
        }
        spots.push_back({x, y});
        tall = std::max(tall, frame.height);
        width = std::max(width, x + frame.width);
        x += frame.width + kGap;
    }
    height = y + tall;
    return spots;
}

std::string frameEntry(const Request& frame, const Spot& spot) {
    std::ostringstream out;
    const std::string size = "{" + std::to_string(frame.width) + "," + std::to_string(frame.height) + "}";
    out << "\t\t<key>" << frame.name << "</key>\n\t\t<dict>\n"
        << "\t\t\t<key>frame</key><string>{{" << spot.x << "," << spot.y << "}," << size << "}</string>\n"
        << "\t\t\t<key>offset</key><string>{0,0}</string>\n"
        << "\t\t\t<key>rotated</key><false/>\n"
        << "\t\t\t<key>sourceColorRect</key><string>{{0,0}," << size << "}</string>\n"
        << "\t\t\t<key>sourceSize</key><string>" << size << "</string>\n\t\t</dict>\n";
    return out.str();
}

}  // namespace

std::vector<File> makeSheet(const std::string& name, const std::vector<Request>& frames, const Art& art) {
    int width = 0, height = 0;
    const std::vector<Spot> spots = arrange(frames, width, height);
    Canvas sheet(width, height);
    std::string list;
    for (size_t i = 0; i < frames.size(); ++i) {
        Canvas frame(frames[i].width, frames[i].height);
        paintPicture(frame, frames[i], art);
        sheet.draw(frame, spots[i].x, spots[i].y);
        list += frameEntry(frames[i], spots[i]);
    }
    const std::string picture = name.substr(name.rfind('/') + 1) + ".png";
    std::ostringstream out;
    out << "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n<dict>\n"
        << "\t<key>frames</key>\n\t<dict>\n"
        << list << "\t</dict>\n"
        << "\t<key>metadata</key>\n\t<dict>\n"
        << "\t\t<key>format</key><integer>2</integer>\n"
        << "\t\t<key>textureFileName</key><string>" << picture << "</string>\n"
        << "\t\t<key>size</key><string>{" << width << "," << height << "}</string>\n"
        << "\t</dict>\n</dict>\n</plist>\n";
    return {{name + ".plist", out.str()}, {name + ".png", sheet.png()}};
}

}  // namespace paint
