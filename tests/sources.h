#pragma once
#include <string>
#include <string_view>
#include <vector>

// The project's own files, for the tests that read them. Each folder is read once in a run.
struct SourceFile {
    std::string path;  // "src/app/mail/UIMail.cpp"
    std::string text;

    struct Literal {
        std::string_view text;  // without its quotes
        size_t at;              // the position of the opening quote
    };

    std::vector<Literal> literals;  // of C++ files: all string literals outside comments
    void findLiterals();            // call it once `text` isn't moved any more

    std::string stem() const;                                     // "UIMail"
    std::string place(size_t at) const;                           // "src/app/mail/UIMail.cpp:62"
    bool follows(const Literal&, std::string_view before) const;  // whether `before` stands directly before it
};

const std::vector<SourceFile>& sourcesIn(const std::string& folder);  // its .cpp, .h and .xml files, also in subfolders
