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
    static std::shared_ptr<const Answers> of(const std::string& folder);  // read once in a run

    bool hasEntry(int request) const;
    void fill(const Message& request, const Message& answer, int64_t now) const;
    // Around the request's code: the answer and the cost, then what is granted. Both may refuse.
    void before(Session&, const Message& request, const Message& answer) const;
    void after(Session&, const Message& request, const Message& answer) const;

private:
    struct Entries;
    std::unique_ptr<Entries> _entries;
};

// A field by its name; null when there is none of that kind.
int64_t* numberIn(const Answers::Message&, std::string_view field);
std::vector<item::Award>* awardIn(const Answers::Message&);
// The bytes of a message that is written as in the data; "" for what can't be one, which is reported.
std::string encoded(const MessageType&, const std::string& json);
}  // namespace practice
