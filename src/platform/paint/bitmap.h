#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;  // colours multiplied by alpha, rows from the top
};

// Some rows of a picture, from `from` up to but not including `until`.
struct Strip {
    Bitmap& of;
    int from, until;
};

Bitmap readPicture(std::string_view file);  // decodes a PNG file's content; empty if it isn't valid
Bitmap pictureHead(std::string_view file);  // reads only its size
// Why the content isn't a valid PNG file; worded to follow the file's name.
const char* pictureFault(std::string_view file);
std::string pngOf(const Bitmap&);  // the content of a PNG file
Bitmap halved(const Bitmap&);
