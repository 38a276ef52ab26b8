#include "pretend.h"

#include <gtest/gtest.h>

#include "frame/replaced_answers.h"
#include "frame/state.h"

namespace {
class Blank : public UIBase {
public:
    explicit Blank(std::weak_ptr<Pretended*> keeper) : _keeper(std::move(keeper)) {}

private:
    const std::weak_ptr<Pretended*> _keeper;

    void onInit() override {
        _args.fields(), _args.items();  // whatever it is given counts as read
        if (const auto kept = _keeper.lock()) (*kept)->opened++, (*kept)->args = _args;
    }
    void drawUI() override {
        if (const auto kept = _keeper.lock()) (*kept)->draws++;
    }
    void setData(const Value& data) override {
        if (const auto kept = _keeper.lock()) (*kept)->data = data;
    }
};

struct EndOfPretending : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { DlgManager::replaced.clear(), replacedAnswers.clear(); }
};
[[maybe_unused]] const bool listening =
    (testing::UnitTest::GetInstance()->listeners().Append(new EndOfPretending), true);
}  // namespace

Pretended::Pretended(std::string name) : _screen(std::move(name)) {
    EXPECT_TRUE(isScreen(_screen)) << "no screen is called " << _screen;
    DlgManager::replaced[_screen] = [keeper = std::weak_ptr(_self)] { return new Blank(keeper); };
}
Pretended::~Pretended() { DlgManager::replaced.erase(_screen); }

void pretendAnswer(const std::string& question, std::function<Value(const Value&)> answer) {
    EXPECT_TRUE(isAnswered(question)) << question << " has no ANSWER";
    replacedAnswers[question] = std::move(answer);
}
