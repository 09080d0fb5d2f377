/*
 * Paints each request on a canvas of its own, cuts it to its painted edges and lays the cut frames
 * in rows on one sheet. The sheet comes back as a PNG, together with a property list that says
 * where each frame lies and how far its middle is from that of the whole picture. Requests, frames
 * and spots are matched by index alone, so each step must keep their order and number.
 */
#include "content/paint/sheet.h"

#include <algorithm>
#include <cmath>
#include <memory>
#include <sstream>

namespace paint {
namespace {

constexpr int kGap = 2;  // keeps neighbours out of smoothed edges

struct Spot {
    int x, y;
};

// A picture without its empty border, which would only cost time to draw.
struct Frame {
    std::unique_ptr<Canvas> canvas;
    Edges edges;
};

Frame paintFrame(const Request& request, const Art& art) {
    Frame frame{std::make_unique<Canvas>(request.width, request.height), {}};
    paintPicture(*frame.canvas, request, art);
    frame.edges = frame.canvas->edges();
    // The middles of both must lie whole pixels apart, or the figure would blur.
    Edges& edges = frame.edges;
    // An odd difference is made even by taking in one more empty column: in a picture 10 wide,
    // edges 3 to 6 become 2 to 6. If left is 0, an odd difference means that there is still room
    // on the right.
    if ((request.width - edges.width()) % 2) edges.left > 0 ? --edges.left : ++edges.right;
    if ((request.height - edges.height()) % 2) edges.top > 0 ? --edges.top : ++edges.bottom;
    return frame;
}

// Rows of frames from left to right, as wide as makes the whole about square.
std::vector<Spot> arrange(const std::vector<Frame>& frames, int& width, int& height) {
    double area = 0;
    int widest = 0;
    for (const Frame& frame : frames) {
        area += static_cast<double>(frame.edges.width() + kGap) * (frame.edges.height() + kGap);
        widest = std::max(widest, frame.edges.width());
    }
    // Four frames of 48 by 48 count 50 by 50 each, so the area is 10000 and the limit 110: two go
    // in a row, and the sheet is 98 by 98. The widest frame sets the least limit, so that it fits
    // in a row.
    const int limit = std::max(widest, static_cast<int>(std::sqrt(area) * 1.1));
    std::vector<Spot> spots;
    int x = 0, y = 0, tall = 0;
    width = 0;
    for (const Frame& frame : frames) {
        if (x > 0 && x + frame.edges.width() > limit) {
            x = 0;
            y += tall + kGap;
            tall = 0;
        }
        spots.push_back({x, y});
        tall = std::max(tall, frame.edges.height());
        width = std::max(width, x + frame.edges.width());
        x += frame.edges.width() + kGap;
    }
    height = y + tall;
    return spots;
}

std::string pairOf(int first, int second) {
    return "{" + std::to_string(first) + "," + std::to_string(second) + "}";
}

std::string frameEntry(const Request& request, const Edges& edges, const Spot& spot) {
    std::ostringstream out;
    const std::string size = pairOf(edges.width(), edges.height());
    // Middle of the frame less middle of the picture, with y turned to point up. In a picture of
    // 100 by 100, edges 20 to 60 across and 10 to 50 down give {-10,20}. The halves are exact
    // because paintFrame made the differences even.
    const std::string offset = pairOf((edges.left + edges.right - request.width) / 2,
                                      (request.height - edges.top - edges.bottom) / 2);
    out << "\t\t<key>" << request.name << "</key>\n\t\t<dict>\n"
        << "\t\t\t<key>frame</key><string>{" << pairOf(spot.x, spot.y) << "," << size << "}</string>\n"
        << "\t\t\t<key>offset</key><string>" << offset << "</string>\n"
        << "\t\t\t<key>rotated</key><false/>\n"
        << "\t\t\t<key>sourceColorRect</key><string>{" << pairOf(edges.left, edges.top) << "," << size
        << "}</string>\n"
        << "\t\t\t<key>sourceSize</key><string>" << pairOf(request.width, request.height)
        << "</string>\n\t\t</dict>\n";
    return out.str();
}

}  // namespace

std::vector<File> makeSheet(const std::string& name, const std::vector<Request>& requests, const Art& art) {
    std::vector<Frame> frames;
    for (const Request& request : requests) frames.push_back(paintFrame(request, art));
    int width = 0, height = 0;
    const std::vector<Spot> spots = arrange(frames, width, height);
    Canvas sheet(width, height);
    std::string list;
    for (size_t i = 0; i < frames.size(); ++i) {
        sheet.drawPart(*frames[i].canvas, frames[i].edges, spots[i].x, spots[i].y);
        list += frameEntry(requests[i], frames[i].edges, spots[i]);
    }
    // The list names the picture without its folder. Without a slash, rfind gives npos, and adding
    // 1 makes that 0, so the whole name is kept.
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
