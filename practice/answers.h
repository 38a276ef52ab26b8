#pragma once
#include <memory>
#include <string>

#include "practice/world.h"

namespace practice {

// The canned answers of practice/data/*.json. The README.md there explains the format.
class Answers {
public:
    explicit Answers(const std::string& folder);  // reports mistakes and skips these entries
    ~Answers();

    struct Message {
        const MessageType& type;
        void* content;
    };

    static std::shared_ptr<const Answers> of(const std::string& folder);  // reads each folder only once

    bool hasEntry(int request) const;
    void fill(const Message& request, const Message& answer, int64_t now) const;
    // `before` the request's handler the entry fills the answer and takes the cost. `after` it, it grants the rewards.
    // Both can refuse the request.
    void before(Session&, const Message& request, const Message& answer) const;
    void after(Session&, const Message& request, const Message& answer) const;

private:
    struct Entries;
    std::unique_ptr<Entries> _entries;
};

// A field by its name. Null if the message has no such field of that type.
int64_t* numberIn(const Answers::Message&, std::string_view field);
std::vector<item::Award>* awardIn(const Answers::Message&);
// Encodes a message that is written as in the data files. Reports mistakes and then returns "".
std::string encoded(const MessageType&, const std::string& json);
}  // namespace practice
