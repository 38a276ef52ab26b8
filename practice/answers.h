#pragma once
#include <memory>
#include <string>

#include "practice/world.h"

namespace practice {

// What practice/data/*.json say: README.md there tells how.
class Answers {
public:
    explicit Answers(const std::string& folder);  // mistakes are reported, and their entries left out
    ~Answers();

    struct Message {
        const MessageType& type;
        void* content;
    };
    int64_t before(World::Session&, const Message& request, const Message& answer) const;  // 0 or the code that refuses
    void after(World::Session&, const Message& request, const Message& answer) const;

private:
    struct Entries;
    std::unique_ptr<Entries> entries;
};

// A field by its name; null when there is none of that kind.
int64_t* numberIn(const Answers::Message&, std::string_view field);
}  // namespace practice
