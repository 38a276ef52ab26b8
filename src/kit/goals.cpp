#include "kit/goals.h"

#include "frame/frame.h"
#include "kit/amount.h"
#include "kit/effect.h"
#include "kit/popups.h"
#include "kit/rewards.h"

static float filledBy(int64_t have, int64_t need) {
    return need > 0 ? std::clamp(100 * float(have) / float(need), 0.f, 100.f) : 100;
}

void drawGoal(Node& row, const Goal& goal, const Claim& claim, const Claim& go) {
    if (Node* text = row.role("text")) text->setText(goal.text);
    if (Node* progress = row.role("progress"))
        progress->setText(goal.progress.empty() ? progressText(goal.have, goal.need) : goal.progress);
    if (Node* bar = row.role("bar")) bar->setPercent(filledBy(goal.have, goal.need));
    if (Node* rewards = row.role("rewards")) showRewards(*rewards, goal.rewards);
    if (Node* done = row.role("done")) done->setVisible(goal.claimed);

    Node* const goButton = row.role("go");
    const auto tap = [goal, act = goal.reached() ? claim : go] {
        if (act) act(goal);
    };
    if (goButton) goButton->setVisible(!goal.claimed && !goal.reached()).setGrey(goal.waits).onTap(tap);
    if (Node* button = row.role("claim"))
        button->setVisible(goButton ? goal.claimable() : !goal.claimed).setGrey(!goal.reached()).onTap(tap);
}

void drawGoals(UIBase& screen, std::vector<Goal> goals, Claim claim, Claim go, DrawMore more) {
    Node* const list = screen.root().role("goals");
    if (!list) return report({screen.name(), " has no list of role goals"});
    const Claim leave = [&screen](const Goal&) { screen.closeUI(); };
    list->fill(std::move(goals), [=](Node& row, const Goal& goal) {
        drawGoal(row, goal, claim, !go && row.role("go") ? leave : go);
        if (more) more(row, goal);
    });
}

float barPercent(int64_t have, const std::vector<int64_t>& needs, const std::vector<float>& places) {
    float from = 0;
    int64_t before = 0;
    for (size_t i = 0; i < std::min(needs.size(), places.size()); i++) {
        if (have < needs[i]) return from + (places[i] - from) * filledBy(have - before, needs[i] - before) / 100;
        from = places[i];
        before = needs[i];
    }
    return from;
}

void drawBox(Node& box, const Goal& goal, size_t index, size_t count) {
    const int look = index == 0 ? 1 : index + 1 == count ? 3 : 2;
    Node* const effect = box.role("effect");
    if (effect) effect->clear();
    if (effect && goal.claimable()) loopEffect(*effect, BOX_READY, Words{"box_", look}.text);
    if (Node* picture = box.role("picture"))
        picture->setVisible(!effect || !goal.claimable())
            .setPicture({"res/icon/Box/", goal.claimed ? "box_open_" : "box_", look, ".png"});
    if (Node* need = box.role("need")) need->setText(goal.need);
}

static void showContents(const Goal& goal) { g_openRewardBox(goal.rewards, "", DlgManager::_border); }

void drawBoxes(UIBase& screen, const std::vector<Goal>& goals, const Claim& claim, const BoxLook& look) {
    Node& root = screen.root();
    Node* const along = root.role("boxes");
    if (along) along->clear();
    const Node* const pattern = root.role("box");
    if (!along || !pattern) return report({screen.name(), " lacks the roles boxes and box"});

    std::vector<int64_t> needs;
    std::vector<float> places = look.places;
    for (const Goal& goal : goals) {
        needs.push_back(goal.need);
        if (places.size() < needs.size()) places.push_back(filledBy(goal.need, goals.back().need));
    }
    const int64_t have = goals.empty() ? 0 : goals.back().have;
    if (Node* bar = root.role("boxBar")) bar->setPercent(barPercent(have, needs, places));
    if (Node* points = root.role("boxPoints")) points->setText(have);
    for (size_t i = 0; i < goals.size(); i++) {
        Node& box = along->add(pattern->clone()).setVisible(true).setAnchor(.5f, .5f);
        box.name = Words{"Panel_box_", i + 1}.text;
        box.setPosition(along->size().width * places[i] / 100, along->size().height / 2);
        drawBox(box, goals[i], i, goals.size());
        const Claim act = goals[i].claimable() ? claim : look.preview ? look.preview : showContents;
        Node* const button = box.role("open");
        (button ? *button : box).onTap([goal = goals[i], act] { act(goal); });
    }
}
