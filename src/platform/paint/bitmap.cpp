#include "platform/paint/bitmap.h"

#include <algorithm>

#define STB_IMAGE_IMPLEMENTATION
#define STB_IMAGE_STATIC
#define STBI_ONLY_PNG
#define STBI_NO_STDIO
#define STBI_MAX_DIMENSIONS 8192
#define STB_IMAGE_WRITE_IMPLEMENTATION
#define STB_IMAGE_WRITE_STATIC
#define STBI_WRITE_NO_STDIO
#pragma GCC diagnostic push
#pragma GCC diagnostic ignored "-Wunused-function"
#pragma GCC diagnostic ignored "-Wsign-compare"
#include <stb_image.h>
#include <stb_image_write.h>
#pragma GCC diagnostic pop

static constexpr int MOST = 32 << 20;  // pixels; a small file may claim more than there is memory

static const uint8_t* bytesOf(std::string_view file) { return reinterpret_cast<const uint8_t*>(file.data()); }

Bitmap pictureHead(std::string_view file) {
    Bitmap head;
    if (file.size() > 1 << 30 ||
        !stbi_info_from_memory(bytesOf(file), int(file.size()), &head.width, &head.height, nullptr) ||
        head.width <= 0 || head.height <= 0 || int64_t(head.width) * head.height > MOST)
        return {};
    return head;
}

const char* pictureFault(std::string_view file) {
    const auto side = [&](size_t at) {  // the head has its width and its height, the highest byte first
        int64_t pixels = 0;
        for (const char byte : file.substr(at, 4)) pixels = pixels << 8 | uint8_t(byte);
        return pixels;
    };
    if (file.substr(0, 4) != "\x89PNG") return ": its content is no PNG";
    if (file.size() < 24) return ": no picture that can be read";
    const int64_t width = side(16), height = side(20);
    if (std::max(width, height) > STBI_MAX_DIMENSIONS || width * height > MOST)
        return ": more than 8192 pixels in a row or column, or 32 million in all";
    return ": no picture that can be read";
}

Bitmap readPicture(std::string_view file) {
    Bitmap read = pictureHead(file);
    if (!read.width) return {};
    uint8_t* pixels = stbi_load_from_memory(bytesOf(file), int(file.size()), &read.width, &read.height, nullptr, 4);
    if (!pixels) return {};
    read.rgba.assign(pixels, pixels + size_t(read.width) * size_t(read.height) * 4);
    stbi_image_free(pixels);
    for (size_t i = 0; i < read.rgba.size(); i += 4)
        for (size_t part = 0; part < 3; ++part)
            read.rgba[i + part] = uint8_t((read.rgba[i + part] * read.rgba[i + 3] + 127) / 255);
    return read;
}

std::string pngOf(const Bitmap& bitmap) {
    std::vector<uint8_t> plain = bitmap.rgba;
    for (size_t i = 0; i < plain.size(); i += 4)
        for (size_t part = 0; part < 3 && plain[i + 3]; ++part)
            plain[i + part] = uint8_t(std::min(255, (plain[i + part] * 255 + plain[i + 3] / 2) / plain[i + 3]));
    std::string file;
    const auto write = [](void* to, void* bytes, int count) {
        static_cast<std::string*>(to)->append(static_cast<const char*>(bytes), size_t(count));
    };
    stbi_write_png_to_func(write, &file, bitmap.width, bitmap.height, 4, plain.data(), bitmap.width * 4);
    return file;
}

Bitmap halved(const Bitmap& from) {
    Bitmap half{std::max(1, from.width / 2), std::max(1, from.height / 2), {}};
    half.rgba.resize(size_t(half.width) * size_t(half.height) * 4);
    const auto at = [&](int x, int y, int part) {
        return from.rgba[size_t((std::min(y, from.height - 1) * from.width + std::min(x, from.width - 1)) * 4 + part)];
    };
    for (int y = 0; y < half.height; ++y)
        for (int x = 0; x < half.width; ++x)
            for (int part = 0; part < 4; ++part)
                half.rgba[size_t((y * half.width + x) * 4 + part)] =
                    uint8_t((at(2 * x, 2 * y, part) + at(2 * x + 1, 2 * y, part) + at(2 * x, 2 * y + 1, part) +
                             at(2 * x + 1, 2 * y + 1, part) + 2) /
                            4);
    return half;
}
