#pragma once
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

struct Bitmap {
    int width = 0, height = 0;
    std::vector<uint8_t> rgba;  // colours multiplied by alpha, rows from the top
};

// Some rows of a picture.
struct Strip {
    Bitmap& of;
    int from, until;
};

Bitmap readPicture(std::string_view file);        // the content of a PNG file; empty when it is none
Bitmap pictureHead(std::string_view file);        // its size alone
const char* pictureFault(std::string_view file);  // why it is none, to follow its name
std::string pngOf(const Bitmap&);                 // the content of a PNG file
Bitmap halved(const Bitmap&);
