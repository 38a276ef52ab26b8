#pragma once
#include <initializer_list>

#include "frame/value.h"
#include "platform/words.h"

// A JSON file that people write: settings, sample answers, plans. What is wrong with it is reported by file and line.
class SettingsFile {
public:
    explicit SettingsFile(const std::string& file);  // by its place on the device, see g_getdecode

    Value content;  // empty when the file is missing or broken
    // Reports a mistake at the last of these keys, which lead from the outside in.
    void complain(std::initializer_list<std::string_view> keys, const Words& what) const;

private:
    const std::string _name, _text;
};
