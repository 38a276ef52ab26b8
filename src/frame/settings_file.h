#pragma once
#include <initializer_list>

#include "frame/value.h"
#include "platform/words.h"

// A JSON file that people write, such as res/config.json. Mistakes are reported with file and line.
class SettingsFile {
public:
    explicit SettingsFile(const std::string& file);  // the path on the device, see g_getdecode

    Value content;  // empty when the file is missing or broken
    // Reports a mistake in the line of the last key. The keys lead there, beginning with the outermost.
    void complain(std::initializer_list<std::string_view> keys, const Words& what) const;

private:
    const std::string _name, _text;
};
