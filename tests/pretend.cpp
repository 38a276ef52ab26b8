#include "pretend.h"

#include <gtest/gtest.h>

#include "frame/replaced_answers.h"
#include "frame/state.h"

namespace {
class Blank : public UIBase {
public:
    explicit Blank(std::weak_ptr<Pretended*> keeper) : keeper(std::move(keeper)) {}

private:
    const std::weak_ptr<Pretended*> keeper;

    void onInit() override {
        _args.fields(), _args.items();  // whatever it is given counts as read
        if (const auto kept = keeper.lock()) (*kept)->opened++, (*kept)->args = _args;
    }
    void drawUI() override {
        if (const auto kept = keeper.lock()) (*kept)->draws++;
    }
    void setData(const Value& data) override {
        if (const auto kept = keeper.lock()) (*kept)->data = data;
    }
};

struct EndOfPretending : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { DlgManager::replaced.clear(), replacedAnswers.clear(); }
};
[[maybe_unused]] const bool listening =
    (testing::UnitTest::GetInstance()->listeners().Append(new EndOfPretending), true);
}  // namespace

Pretended::Pretended(std::string name) : screen(std::move(name)) {
    EXPECT_TRUE(isScreen(screen)) << "no screen is called " << screen;
    DlgManager::replaced[screen] = [keeper = std::weak_ptr(self)] { return new Blank(keeper); };
}
Pretended::~Pretended() { DlgManager::replaced.erase(screen); }

void pretendAnswer(const std::string& question, std::function<Value(const Value&)> answer) {
    EXPECT_TRUE(isAnswered(question)) << question << " has no ANSWER";
    replacedAnswers[question] = std::move(answer);
}
