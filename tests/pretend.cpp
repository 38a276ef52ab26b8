#include "pretend.h"

#include <gtest/gtest.h>

#include <algorithm>

#include "frame/state.h"

// A copy of the arguments in which none counts as read.
static Value unread(const Value& args) {
    if (!args.fields().empty()) return args.with(args.fields()[0].name, args.fields()[0].value);
    return args.items().empty() ? args : Value::list(args.items());
}

class Blank : public UIBase {
public:
    explicit Blank(std::weak_ptr<Pretended*> keeper) : _keeper(std::move(keeper)) {}

private:
    const std::weak_ptr<Pretended*> _keeper;

    void onInit() override {
        const auto kept = _keeper.lock();
        if (kept) {
            (*kept)->opened++;
            (*kept)->args = _args;
            (*kept)->_openings.push_back(unread(_args));
        }
        _args.fields();
        _args.items();  // marks all arguments as read
    }

    void drawUI() override {
        if (const auto kept = _keeper.lock()) (*kept)->draws++;
    }

    void setData(const Value& data) override {
        if (const auto kept = _keeper.lock()) (*kept)->data = data;
    }
};

namespace {
struct EndOfPretending : testing::EmptyTestEventListener {
    void OnTestEnd(const testing::TestInfo&) override { DlgManager::replaced.clear(); }
};

[[maybe_unused]] const bool listening =
    (testing::UnitTest::GetInstance()->listeners().Append(new EndOfPretending), true);
}  // namespace

Pretended::Pretended(std::string name) : _screen(std::move(name)) {
    EXPECT_TRUE(isScreen(_screen)) << "no screen is called " << _screen;
    DlgManager::replaced[_screen] = [keeper = std::weak_ptr(_self)] { return new Blank(keeper); };
}

// Opens the real screen, which reports wrong arguments. Its requests aren't sent, and all screens that it opens are
// closed.
static void openReal(const std::string& screen, const Value& args) {
    const auto line = std::exchange(onSend, nullptr);
    const std::vector<UIBase*> before = g_manager->uiTables();
    g_openDlgWithNameMore(screen, DlgManager::_window, args);
    for (int steps = 0; steps < 3; steps++)  // a screen may open another one as it closes
        for (UIBase* ui : g_manager->uiTables())
            if (ui->isOpen() && !std::count(before.begin(), before.end(), ui)) ui->close();
    onSend = line;
}

Pretended::~Pretended() {
    DlgManager::replaced.erase(_screen);
    if (!g_manager) return;  // the Client has been destroyed already
    for (const Value& args : _openings) openReal(_screen, args);
}
