#pragma once
#include <vector>

#include "frame/phone.h"

namespace practice {
// Replaces the phone's native layer on a desktop while this object exists. It records every call, and answers as
// phone.json says for the current platform and build. Callbacks run in a later frame.
class FakePhone : public PhoneLayer {
public:
    explicit FakePhone(const Value& answers = shippedAnswers());
    ~FakePhone() override;
    static Value shippedAnswers();

    void start();  // calls what a phone calls by itself when the client starts
    Value call(const PhoneCall&) override;
    void answer(std::string_view method, const Value& entry);  // replaces the file's answer; an empty entry: no answer
    std::string heard();  // the calls since the last `heard`, one a line: `copy ["hello"]`

private:
    const Value _answers;
    Value _replaced;
    std::vector<PhoneCall> _calls;
    Value entryOf(std::string_view method) const;
};
}  // namespace practice
