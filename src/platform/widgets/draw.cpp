#include <algorithm>
#include <cmath>

#include "platform/paint/canvas.h"
#include "platform/widgets/node.h"
#include "platform/widgets/page_cover.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/surfaces.h"
#include "platform/widgets/text_field.h"
#include "platform/widgets/theme.h"
#include "platform/widgets/unsaid.h"

bool (*isUnsaid)(const Node&) = nullptr;

struct Still {
    Picture picture;
    uint64_t looks = 0;
};

namespace {
constexpr Color WHITE;

// What a widget takes over from those around it.
struct Around {
    Ground ground = Ground::Night;
    std::optional<LabelLook> label;  // on a button
    bool headless = false;           // what hangs over a figure's head is drawn later
};

void drawDot(Canvas& canvas, const Node& node) {
    const Node::Dot& dot = node.dot();
    const Point at{node.size().width + dot.dx, node.size().height + dot.dy};
    static const Box badge = themeBox("badge");
    const std::string number = dot.number > 0 ? std::to_string(dot.number) : "";
    const Font font{18, true};
    const float words = textWidth(number, font), height = number.empty() ? 27 : 30,
                width = number.empty() ? height : std::max(height, words + 16);
    const Rect box{at.x - width / 2, at.y - height / 2, width, height};
    canvas.rounded({box.x, box.y - 2, box.width, box.height}, 99, faded({0x6A, 0x1D, 0x35}, .35f));
    drawBox(canvas, badge, box);
    if (!number.empty())
        canvas.text(number, {at.x - words / 2, at.y + lineHeight(font) / 2 - ascent(font)}, font, TextLook{});
}

TextLook textLook(const Node& node, const Around& around) {
    const Look& look = node.look();
    TextLook text = look.text;
    const bool button = around.label && !look.colored;
    Ground ground = around.ground;
    if (button) {
        text = around.label->text;
        if (look.text.outline.a) {
            text.outline = look.text.outline;
            text.outlineWidth = look.text.outlineWidth;
        }
        if (around.label->ground != Ground::Inherit) ground = around.label->ground;
    }
    if (around.ground == Ground::Picture && !text.outline.a && !button) {
        text.outline = {0x1F, 0x17, 0x35};
        text.outlineWidth = 3;
    }
    if (text.outline.a) ground = Ground::Picture;  // readable wherever it stands
    if (const auto chosen = node.color()) {
        text.color = readable(*chosen, ground);
        text.bottom = {0, 0, 0, 0};
    } else if (look.colored) {
        text.color = readable(text.color, ground);
    } else if (!button) {
        text.color = ground == Ground::Paper     ? Color{0x4A, 0x31, 0x22}
                     : ground == Ground::Picture ? Color{0xFF, 0xF8, 0xE6}
                                                 : Color{0xFF, 0xF3, 0xDA};
    }
    return text;
}

void drawWords(Canvas& canvas, const Node& node, const Around& around) {
    const auto& pieces = node.pieces();
    if (pieces.empty()) return;
    const TextLook own = textLook(node, around);
    for (const Piece& piece : pieces) {
        if (!piece.run) {
            canvas.text(piece.text, piece.at, piece.font, own);
            continue;
        }
        const Run& run = *piece.run;
        if (!run.picture.empty()) {
            const Picture picture = pictureOf(run.picture);
            const float height =
                run.box.height > 0 ? run.box.height * piece.width / std::max(1.f, run.box.width) : piece.width;
            drawPicture(canvas, picture, {piece.at.x, piece.at.y, piece.width, height}, Look::Fit::Inside);
            continue;
        }
        TextLook text = own;
        if (run.outline.a) {
            text.outline = run.outline;
            text.outlineWidth = 2;
        }
        if (run.color.a) {
            text.color = readable(run.color, text.outline.a ? Ground::Picture : around.ground);
            text.bottom = {0, 0, 0, 0};
        }
        if (run.shadow.a) text.shadow = run.shadow;
        text.underline = run.underline;
        canvas.text(piece.text, piece.at, piece.font, text);
    }
}

void drawField(Canvas& canvas, const Node& node, const Around& around) {
    const TextField& field = *node.field();
    const Color accent = themeColor("j500").value_or(WHITE);
    for (const Rect& part : field.selected()) canvas.rounded(part, 3, faded(accent, .4f));
    Around words = around;
    if (field.showsHint()) {
        words.label.emplace();
        words.label->text.color = themeColor("p600").value_or(WHITE);
    }
    canvas.pushClip({0, 0, node.size().width, node.size().height});
    drawWords(canvas, node, words);
    canvas.popClip();
    for (const Rect& part : field.composing()) canvas.rounded({part.x, part.y, part.width, 2}, 1, accent);
    const auto caret = field.caret();
    const double now = Stage::current() ? Stage::current()->now() : 0;
    if (caret && std::fmod(now, 1.) < .6) canvas.rounded(*caret, 1, accent);
}

// Fills the free area below a short list with a picture, if the area is large enough. The picture comes from the list
// style `rest` or `rest.night`. Returns its height. A list in front of a painted place gets none, since there is enough
// to see.
float drawRest(Canvas& canvas, const Node& list, const Around& around, float rows = 0) {
    constexpr float WIDE = 500, HIGH = 170, APART = 40;
    const Size all = list.size();
    if (around.ground == Ground::Picture || all.width < WIDE || all.height < HIGH + APART + rows) return 0;
    for (const auto& cell : list.children)
        if (cell->toParent()({0, 0}).y < HIGH + APART) return 0;
    const Look& look = lookOf("ListView", around.ground == Ground::Paper ? "rest" : "rest.night");
    drawPicture(canvas, pictureOf(look["picture"]), {0, 0, all.width, HIGH}, Look::Fit::Inside);
    return HIGH;
}

// Shows a picture and a text in the middle of an empty list. The text has the text style `empty`.
void drawEmptyList(Canvas& canvas, const Node& list, const Around& around) {
    constexpr float HIGH = 260;  // with the room around it
    const Look& look = lookOf("Text", "empty");
    const float below = drawRest(canvas, list, around, HIGH);
    const Size all{list.size().width, list.size().height - below};
    const float line = lineHeight(look.font), high = std::clamp(all.height - line - 24, 0.f, 140.f);
    const float foot = below + (all.height - high - line) / 2;
    if (high >= 40)
        drawPicture(canvas, pictureOf(look["picture"]), {0, foot + line, all.width, high}, Look::Fit::Inside);
    const FittedText words = fitText(list.text(), look.font, {all.width, line}, false);
    TextLook text = look.text;
    text.color = around.ground == Ground::Paper ? text.color : Color{0xE4, 0xDC, 0xF5};
    const float left = (all.width - textWidth(words.text, words.font)) / 2;
    canvas.text(words.text, {left, foot + line - ascent(look.font)}, words.font, text);
}

// While more cells follow, draws the style's `more` over the lower end of a list.
void drawMore(Canvas& canvas, const Node& list) {
    constexpr float HIGH = 70, BELOW = 8;  // cells may look over the edge
    if (list.children.empty() || list.children.back()->toParent()({0, 0}).y > -1) return;
    drawBox(canvas, list.look().more, {0, -BELOW, list.size().width, HIGH});
}

// Draws a part of a widget. If that throws, only this part is missing, and the canvas is restored.
template <class Draw>
void drawPart(Canvas& canvas, const Node& node, Draw draw) {
    const Canvas::Depth before = canvas.depth();
    canvas.save();
    try {
        draw();
    } catch (...) {
        reportThrown("the drawing of " + pathOf(node));
    }
    canvas.backTo(before);
}

void drawTree(const Node&, Canvas&, const Around&);

void drawOwnParts(Canvas& canvas, const Node& node, const Around& around, bool pressed) {
    const Look& look = node.look();
    const Rect all{0, 0, node.size().width, node.size().height};
    const Picture picture = node.picture().empty() ? Picture() : pictureOf(node.picture());
    if (node.kind == Node::Kind::LoadingBar && picture)  // the picture is revealed clockwise, as a ring that closes
        return canvas.radial(picture, all, float(node.percent() / 100));
    if (look.shape == Look::Shape::Toast) {
        drawToast(canvas, all);
    } else if (look.shape == Look::Shape::Words || look.shape == Look::Shape::Ribbon) {
        // A picture from a file already contains the text.
        if (picture.fromFile) return drawPicture(canvas, picture, all, look.fit);
        if (look.shape == Look::Shape::Words) return drawWords(canvas, node, around);
        float words = 0;
        for (const Piece& piece : node.pieces()) words = std::max(words, piece.width);
        drawRibbon(canvas, look, all, words);
        return drawWords(canvas, node, around);
    } else {
        const Box& box = !node.bright() ? look.dull : pressed ? look.pressed : node.checked() ? look.checked : look.box;
        drawBox(canvas, box, all);
    }
    if (look.tail) {
        const Picture tail = pictureOf("look/bubble-tail");
        const float x = look.tail < 0 ? 40 : all.width - 40 - tail.size.width;
        canvas.picture(tail, {x, 5 - tail.size.height, tail.size.width, tail.size.height}, look.tail > 0);
    }
    if (!look.corner.empty()) {
        const Picture corner = pictureOf(look.corner);
        for (const float x : {20.f, all.width - 20})
            for (const float y : {20.f, all.height - 20})
                canvas.picture(corner, {x - corner.size.width / 2, y - corner.size.height / 2, corner.size.width,
                                        corner.size.height});
    }
    if (node.kind == Node::Kind::LoadingBar) drawBar(canvas, look, all, node.percent());
    if (pressed && look.sink > 0) canvas.transform(moved(0, -look.sink));
    const bool tells = node.kind == Node::Kind::Text || node.kind == Node::Kind::ListView;
    // The widget's picture belongs to its text: both are hidden.
    const bool unsaid = tells && isUnsaid && isUnsaid(node);
    if (picture && !unsaid && (node.kind != Node::Kind::CheckBox || node.checked())) {
        const Look::Inset& inset = look.inset;
        canvas.save();
        if (node.kind == Node::Kind::Image)
            if (const auto color = node.color()) canvas.tint(*color);
        drawWithFigures(
            canvas, node, picture,
            {inset.left, inset.bottom, all.width - inset.left - inset.right, all.height - inset.top - inset.bottom});
        canvas.restore();
    }
    if (node.painter()) node.painter()->paint(canvas, node);
    if (unsaid) return;
    if (node.field())
        drawField(canvas, node, around);
    else if (node.kind == Node::Kind::ListView && !node.text().empty())
        drawEmptyList(canvas, node, around);
    else if (node.kind == Node::Kind::ListView && node.cells())
        drawRest(canvas, node, around);
    else
        drawWords(canvas, node, around);
}

void drawOwn(Canvas& canvas, const Node& node, const Around& around, bool pressed) {
    if (pageCover.below()) return;
    pageCover.watch(node, canvas,
                    [&] { drawPart(canvas, node, [&] { drawOwnParts(canvas, node, around, pressed); }); });
}

// What the picture of a still widget depends on, as a number.
void describe(const Node& node, uint64_t& number) {
    const auto add = [&number](uint64_t part) { number = (number ^ part) * 0x100000001B3; };
    const auto color = [](Color c) { return uint64_t(c.r) << 24 | uint64_t(c.g) << 16 | uint64_t(c.b) << 8 | c.a; };
    if (!node.visible()) return add(1);
    for (const std::string* text : {&node.picture(), &node.text()}) add(std::hash<std::string>()(*text));
    add(reinterpret_cast<uintptr_t>(&node.look()));
    add(color(node.color().value_or(Color{1, 2, 3, 4})));
    for (const float size :
         {node.position().x, node.position().y, node.size().width, node.size().height, node.scale().x, node.opacity()})
        add(uint64_t(int64_t(size * 64)));
    add(uint64_t(node.grey()) | uint64_t(node.bright()) << 1);
    for (const auto& child : node.children) describe(*child, number);
    add(2);
}

void enter(const Node& node, Around& around) {
    const Look& look = node.look();
    if (look.ground != Ground::Inherit) around = {look.ground, {}, around.headless};
    if (node.kind == Node::Kind::Button) around.label = node.bright() ? look.label : look.dulled;
}

void drawChildren(const Node&, Canvas&, const Around&);

void drawStill(const Node& node, Canvas& canvas, const Around& around) {
    constexpr float OVER = 10;
    const Size all{node.size().width + 2 * OVER, node.size().height + 2 * OVER};
    if (!canvas.visible({-OVER, -OVER, all.width, all.height})) return;
    Still& still = *node.still();
    uint64_t number = uint64_t(around.ground);
    describe(node, number);
    if (number != still.looks) still.picture = {};
    still.looks = number;
    if (!still.picture && !canvas.bakesNow()) {
        drawOwn(canvas, node, around, false);
        return drawChildren(node, canvas, around);
    }
    canvas.transform(moved(-OVER, -OVER));
    canvas.baked(still.picture, all, [&](Canvas& inner) {
        inner.transform(moved(OVER, OVER));
        drawOwn(inner, node, around, false);
        drawChildren(node, inner, around);
    });
}

// Children with z below 0 are drawn below what their parent's painter draws.
bool liesBeneath(const Node& child) { return child.z() < 0 && child.parent->painter(); }

void drawWidget(const Node& node, Canvas& canvas, Around around) {
    canvas.transform(node.toParent());
    if (const float scale = node.pressScale(); scale != 1) {
        const Point middle{node.size().width / 2, node.size().height / 2};
        canvas.transform(moved(middle.x, middle.y) * scaled(scale, scale) * moved(-middle.x, -middle.y));
    }
    if (node.opacity() < 1) canvas.opacity(node.opacity());
    if (node.grey()) canvas.grey();

    const Look& look = node.look();
    const bool pressed = node.pressed() && node.bright();
    enter(node, around);
    if (node.still()) return pageCover.watch(node, canvas, [&] { drawStill(node, canvas, around); });
    for (size_t i = 0; i < node.children.size() && liesBeneath(*node.children[i]); ++i)
        drawTree(*node.children[i], canvas, around);
    drawOwn(canvas, node, around, pressed);

    const bool sinks = pressed && look.sink > 0;
    if (sinks) canvas.transform(moved(0, -look.sink));
    drawChildren(node, canvas, around);
    if (!look.more.empty()) drawMore(canvas, node);
    if (sinks) canvas.transform(moved(0, look.sink));
    if (node.dot().on) drawDot(canvas, node);
}

void drawTree(const Node& node, Canvas& canvas, const Around& around) {
    if (!node.visible() || node.opacity() <= 0 || !pageCover.lets(node)) return;
    drawPart(canvas, node, [&] { drawWidget(node, canvas, around); });
}

// The area in which a list's content is visible. It is larger than the list, for the shadows of cells and the dots on
// their edges. But where a cell is cut off, it ends at the list's edge.
Rect windowOf(const Node& node) {
    constexpr float SHADOWS = 8;
    const Size all = node.size();
    float left = SHADOWS, right = SHADOWS, top = SHADOWS, bottom = SHADOWS;
    for (const auto& child : node.children) {
        if (!child->visible()) continue;
        const Transform placed = child->toParent();
        const Point low = placed({0, 0}), high = placed({child->size().width, child->size().height});
        left = std::min(left, SHADOWS + low.x);
        right = std::min(right, SHADOWS + all.width - high.x);
        bottom = std::min(bottom, SHADOWS + low.y);
        top = std::min(top, SHADOWS + all.height - high.y);
    }
    left = std::max(left, 0.f);
    right = std::max(right, 0.f);
    top = std::max(top, 0.f);
    bottom = std::max(bottom, 0.f);
    return {-left, -bottom, all.width + left + right, all.height + bottom + top};
}

// Draws only what hangs over the heads of figures. Widgets with a painter, such as clips, are skipped.
void drawHeads(const Node& node, Canvas& canvas, const Around& around) {
    if (!node.visible() || node.opacity() <= 0 || node.painter()) return;
    if (node.look().overhead) return drawTree(node, canvas, around);
    if (node.children.empty()) return;
    canvas.save();
    canvas.transform(node.toParent());
    if (node.opacity() < 1) canvas.opacity(node.opacity());
    for (const auto& child : node.children) drawHeads(*child, canvas, around);
    canvas.restore();
}

// The figures of a field stand close together. So their levels and health bars are drawn after all figures.
void drawFigures(const Node& field, Canvas& canvas, const Around& around) {
    const auto above = std::find_if(field.children.begin(), field.children.end(),
                                    [&field](const auto& child) { return child->z() > field.look().heads; });
    Around figures = around;
    figures.headless = true;
    for (auto child = field.children.begin(); child != above; ++child) drawTree(**child, canvas, figures);
    if (!pageCover.below())
        for (auto child = field.children.begin(); child != above; ++child) drawHeads(**child, canvas, around);
    for (auto child = above; child != field.children.end(); ++child) drawTree(**child, canvas, around);
}

void drawChildren(const Node& node, Canvas& canvas, const Around& around) {
    if (node.look().heads > 0) return drawFigures(node, canvas, around);
    if (node.clips()) canvas.pushClip(windowOf(node));
    bool front = false;
    for (const auto& child : node.children) {
        if (child->look().front)
            front = true;
        else if (!liesBeneath(*child) && !(around.headless && child->look().overhead))
            drawTree(*child, canvas, around);
    }
    for (size_t i = 0; front && i < node.children.size(); ++i)
        if (node.children[i]->look().front) drawTree(*node.children[i], canvas, around);
    if (node.clips()) canvas.popClip();
}
}  // namespace

Node& Node::setStill() {
    _still = std::make_shared<Still>();
    return *this;
}

void draw(const Node& node, Canvas& canvas) {
    pageCover.frame(node, canvas, [&](Canvas& on) { drawTree(node, on, {}); });
}

static Around aroundOf(const Node& node) {
    Around around = node.parent ? aroundOf(*node.parent) : Around();
    enter(node, around);
    return around;
}

TextLook wordsOf(const Node& node) { return textLook(node, aroundOf(node)); }
