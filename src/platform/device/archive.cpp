#include "platform/device/archive.h"

#include <openssl/evp.h>
#include <unistd.h>
#include <zip.h>

#include <algorithm>
#include <cstdio>
#include <filesystem>
#include <future>
#include <memory>

#include "platform/device/files.h"

namespace {
struct Close {
    void operator()(zip_t* archive) const { zip_discard(archive); }
    void operator()(zip_file_t* file) const { zip_fclose(file); }
    void operator()(FILE* file) const { fclose(file); }
    void operator()(EVP_MD_CTX* digest) const { EVP_MD_CTX_free(digest); }
};

using Archive = std::unique_ptr<zip_t, Close>;
using Entry = std::unique_ptr<zip_file_t, Close>;
using File = std::unique_ptr<FILE, Close>;

constexpr size_t LONGEST_NAME = 255;

bool fits(const std::string& name, const ArchiveRules& rules) {
    if (name.size() > LONGEST_NAME || !staysInside(name) || ("/" + name + "/").find("/./") != name.npos) return false;
    for (const char letter : name)
        if (uint8_t(letter) < ' ' || letter == 127) return false;
    for (const std::string& folder : rules.below)
        if (name.compare(0, folder.size(), folder) == 0) return true;
    return false;
}

// Archives made on some systems say what an entry is; elsewhere there are only files and folders.
bool isLinkOrDevice(zip_t* archive, uint64_t index) {
    constexpr uint32_t KINDS = 0170000, FILE = 0100000, FOLDER = 0040000;
    uint8_t system = 0;
    uint32_t attributes = 0;
    zip_file_get_external_attributes(archive, index, 0, &system, &attributes);
    const uint32_t kind = system == ZIP_OPSYS_UNIX || system == ZIP_OPSYS_OS_X ? attributes >> 16 & KINDS : 0;
    return kind && kind != FILE && kind != FOLDER;
}

// Waits until the files are safe on the disk. Doing this for several files at once takes a tenth of the time.
bool settled(const std::vector<std::string>& files, const std::atomic<bool>& stop) {
    constexpr size_t AT_A_TIME = 16;
    const auto settle = [&](size_t first) {
        bool good = true;
        for (size_t i = first; i < files.size() && good; i += AT_A_TIME) {
            const File file(fopen(files[i].c_str(), "rb"));
            good = !stop && file && fsync(fileno(file.get())) == 0;
        }
        return good;
    };
    std::vector<std::future<bool>> parts;
    for (size_t i = 0; i < std::min(AT_A_TIME, files.size()); i++)
        parts.push_back(std::async(std::launch::async, settle, i));
    bool good = true;
    for (std::future<bool>& part : parts) good = part.get() && good;
    return good;
}
}  // namespace

std::string unpack(const std::string& path, const std::string& folder, const ArchiveRules& rules,
                   const std::atomic<bool>& stop) {
    int error = 0;
    const Archive archive(zip_open(path.c_str(), ZIP_RDONLY, &error));
    if (!archive) return "no archive";
    const auto count = uint64_t(zip_get_num_entries(archive.get(), 0));
    if (count > rules.files) return std::to_string(count) + " files";
    std::vector<char> buffer(1 << 16);
    std::vector<std::string> written;
    uint64_t all = 0;
    for (uint64_t i = 0; i < count; i++) {
        const char* const given = zip_get_name(archive.get(), i, 0);
        const std::string name = given ? given : "";
        if (!fits(name, rules)) return "no place for " + name;
        if (isLinkOrDevice(archive.get(), i)) return name + " is no file";
        if (name.back() == '/') continue;  // a folder is created together with its first file

        const std::filesystem::path place = folder + "/" + name;
        std::error_code refused;
        std::filesystem::create_directories(place.parent_path(), refused);
        // Two different names can mean the same file where the device ignores upper and lower case.
        const File file(refused ? nullptr : fopen(place.c_str(), "wbx"));
        if (!file) return name + " cannot be written, or comes twice";
        const Entry entry(zip_fopen_index(archive.get(), i, 0));
        int64_t size = entry ? 0 : -1;
        while (entry && (size = zip_fread(entry.get(), buffer.data(), buffer.size())) > 0) {
            if ((all += uint64_t(size)) > rules.bytes) return "more than " + std::to_string(rules.bytes) + " bytes";
            if (fwrite(buffer.data(), 1, size_t(size), file.get()) != size_t(size)) return name + " cannot be written";
            if (stop) return "stopped";
        }
        if (size < 0) return name + " is damaged";
        if (fflush(file.get())) return name + " cannot be written";
        written.push_back(place);
    }
    return settled(written, stop) ? "" : "the files cannot be kept";
}

std::vector<std::string> namesIn(const std::string& path) {
    int error = 0;
    const Archive archive(zip_open(path.c_str(), ZIP_RDONLY, &error));
    std::vector<std::string> names;
    for (int64_t i = 0; archive && i < zip_get_num_entries(archive.get(), 0); i++)
        if (const char* const name = zip_get_name(archive.get(), uint64_t(i), 0)) names.emplace_back(name);
    return names;
}

std::string md5Of(const std::string& path) {
    const File file(fopen(path.c_str(), "rb"));
    const std::unique_ptr<EVP_MD_CTX, Close> digest(EVP_MD_CTX_new());
    if (!file || !EVP_DigestInit_ex(digest.get(), EVP_md5(), nullptr)) return "";
    std::vector<char> buffer(1 << 16);
    for (size_t size; (size = fread(buffer.data(), 1, buffer.size(), file.get()));)
        EVP_DigestUpdate(digest.get(), buffer.data(), size);
    unsigned char result[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    if (ferror(file.get()) || !EVP_DigestFinal_ex(digest.get(), result, &size)) return "";
    std::string text;
    for (unsigned i = 0; i < size; i++)
        for (const int half : {result[i] >> 4, result[i] & 15}) text += "0123456789abcdef"[half];
    return text;
}
