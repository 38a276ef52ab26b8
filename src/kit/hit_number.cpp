#include "kit/hit_number.h"

#include <algorithm>
#include <cmath>

#include "platform/widgets/stage.h"
#include "tables/skill.h"

namespace {
constexpr std::string_view NUMBER_NAME = "number";  // begins the name of every number and word
constexpr double LIFETIME = .95;
constexpr float RISE = 28;  // the same for all, so that none runs into another

struct Kind {
    const char *style, *before;  // `before` the amount
    float type, pop;             // font size of the style; how much larger the text begins
};

constexpr Kind DAMAGE{"hit", "", 40, 1.2f}, HEALING{"heal", "+", 40, 1.1f}, CRITICAL{"crit", "暴击 ", 46, 1.3f},
    PLAIN_WORDS{"word", "", 40, 1.1f}, BUFF_WORDS{"buff", "", 22, 1.1f};

bool isNumber(const Node& node) { return node.visible() && node.name.rfind(NUMBER_NAME, 0) == 0; }

// The room that a text takes with its outline: Chinese characters are square, digits narrower.
Size roomFor(std::string_view text, float type) {
    float width = .4f;
    for (const unsigned char byte : text) width += byte < 0x80 ? .58f : byte >= 0xC0 ? 1 : 0;
    return {width * type, type * 1.12f};
}

std::vector<Node*> numbersUnder(Node& on, Point at, Size room) {
    std::vector<Node*> found;
    for (const auto& other : on.children) {
        if (!isNumber(*other)) continue;
        const Size taken = other->wanted();  // it may not have been arranged yet
        if (std::abs(other->position().x - at.x) < (room.width + taken.width) / 2 &&
            std::abs(other->position().y - at.y) < (room.height + taken.height) / 2)
            found.push_back(&*other);
    }
    return found;
}

// The nearest free place above or below `at`, within the screen. If there is none, older texts at `at` are hidden.
Point freePlace(Node& on, Point at, Size room) {
    const float left = on.fromStage({0, 0}).x + room.width / 2,  // the camera may look at a part of the field only
        right = on.fromStage({Stage::current()->size().width, 0}).x - room.width / 2;
    if (left < right) at.x = std::clamp(at.x, left, right);
    for (float away = 0; away <= 100; away += 10)
        for (const float y : {at.y - away, at.y + away})
            if (numbersUnder(on, {at.x, y}, room).empty()) return {at.x, y};
    for (Node* old : numbersUnder(on, at, room)) old->setVisible(false);
    return at;
}

// Shows a text and returns its widget. The widget's parent has the size of the text, and its name ends in `key`.
Node& show(Node& on, Point at, const Kind& kind, const Words& text, float size, const std::string& key = "") {
    const Size room = roomFor(text.text, kind.type * size);
    at = freePlace(on, at, room);
    Node& node = on.add(std::make_unique<Node>(), 10000);
    node.name = std::string(NUMBER_NAME) + key;
    node.setSize(room.width, room.height).setAnchor(.5f, .5f).setPosition(at);
    node.run(together({moveBy({0, RISE}, LIFETIME),
                       sequence({wait(LIFETIME - .2), fadeTo(0, .2), call([&node] { node.remove(); })})}));

    Node& words = node.add(std::make_unique<Node>(Node::Kind::Text));
    words.setStyle(kind.style).setText(text).setAnchor(.5f, .5f);
    words.setPosition(room.width / 2, room.height / 2).setScale(size * kind.pop);
    words.run(eased(scaleTo(size, .12), Ease::Out));
    return words;
}

// A hit on a fighter. If it comes in several parts, its number counts up with each of them.
struct Blow {
    Node& on;
    Point at;
    const Share& share;
    std::string key;

    float size() const { return share.segments * share.parts > 1 ? .66f : .8f; }

    // Replaces what an earlier part has shown for this subject.
    void say(const Words& subject, const Kind& kind, const Words& text) const {
        if (Node* before = earlier(subject)) before->setVisible(false);
        show(on, at, kind, text, size(), key + subject.text);
    }

    void count(const Kind& kind, int64_t amount) const {
        if (const Node* before = earlier(kind.style)) {
            const std::string& shown = before->children.front()->text();
            amount = sum(amount, strtoll(shown.c_str() + std::string_view(kind.before).size(), nullptr, 10));
        }
        say(kind.style, kind, {kind.before, amount});
    }

    Node* earlier(const Words& subject) const {
        if (share.segment == 1 && share.part == 1) return nullptr;
        const std::string name = std::string(NUMBER_NAME) + key + subject.text;
        Node* found = nullptr;
        for (const auto& node : on.children)
            if (node->visible() && node->name == name) found = &*node;
        return found;
    }
};
}  // namespace

void showHit(Node& on, Point at, const battle::Target& target, int64_t amount, const Share& share, int64_t effect) {
    constexpr int64_t HEALING_COLOUR = 6;
    const Blow blow{on, at, share, Words{" ", target.position, " ", effect, " "}.text};
    const bool isCritical = std::any_of(target.flag.begin(), target.flag.end(),
                                        [](const battle::Flag& flag) { return flag.flag == Critical; });
    if (amount != 0) blow.count(isCritical ? CRITICAL : amount > 0 ? HEALING : DAMAGE, amount);
    for (const battle::Flag& flag : target.flag) {
        if (flag.flag == Missed) {
            if (share.last()) blow.say(flag.flag, PLAIN_WORDS, "闪避");
        } else if (flag.flag == Critical || flag.value <= 0) {
            continue;
        } else if (flag.flag == Absorbed) {
            blow.say(flag.flag, PLAIN_WORDS, {"吸收 ", share.of(flag.value)});
        } else if (flag.flag == Immune) {
            blow.say(flag.flag, PLAIN_WORDS, "免疫");
        } else {
            blow.say(flag.flag, g_tab<TAB_Effect>(effect)->ColourID == HEALING_COLOUR ? HEALING : DAMAGE, flag.value);
        }
    }
}

void showBuff(Node& on, Point at, int64_t buff, double after) {
    static constexpr Color COLORS[] = {{0xE0, 0xD8, 0x53}, {0x55, 0xDD, 0x6F}, {0xCF, 0xCF, 0xCF}};
    const auto row = g_tab<TAB_Buffer>(buff);
    Node& sign = on.add(std::make_unique<Node>(Node::Kind::Image), 10000);
    sign.setPicture({"buff_image_", row->Type, ".png"}).setPosition(at.x, at.y - 60).setScale(.8f);
    sign.run(sequence({scaleTo(1.3f, .2), wait(.12), scaleTo(.7f, .07), wait(.1),
                       together({fadeTo(0, .25), moveBy({0, 60}, .25)}), call([&sign] { sign.remove(); })}));
    if (row->IsShow != 1) return;
    const Color color = COLORS[row->Flag >= 0 && row->Flag <= 2 ? row->Flag : 0];
    on.after(after, [&on, at, color, words = std::string(row->s_Show)] {
        show(on, at, BUFF_WORDS, words, 1).setColor(color);
    });
}
