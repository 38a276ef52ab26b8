#pragma once
#include <vector>

#include "frame/phone.h"

namespace practice {
// The phone's native layer on a desktop, for as long as this lives. It notes every call and answers as phone.json says
// for the running platform and build; a callback comes with the next frame.
class FakePhone : public PhoneLayer {
public:
    explicit FakePhone(const Value& answers = shippedAnswers());
    ~FakePhone() override;
    static Value shippedAnswers();

    void start();  // does what a phone does unasked when the client starts
    Value call(const PhoneCall&) override;
    void answer(std::string_view method, const Value& entry);  // in place of the file's; nothing for silence
    std::string heard();  // the calls since the last time, one a line: `copy ["hello"]`

private:
    const Value _answers;
    Value _replaced;
    std::vector<PhoneCall> _calls;
    Value entryOf(std::string_view method) const;
};
}  // namespace practice
