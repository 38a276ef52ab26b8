#include "kit/rich_text.h"

#include <algorithm>
#include <cctype>

#include "kit/effect.h"
#include "platform/clips/clip_player.h"
#include "platform/widgets/theme.h"

static constexpr std::string_view NO_TAG = "\u200C";  // invisible; stands behind each "#" that players have written

std::string plainText(std::string_view playersWords) {
    std::string plain;
    for (const char letter : playersWords) {
        plain += letter;
        if (letter == '#') plain += NO_TAG;
    }
    return plain;
}

namespace {
struct Tag {
    size_t begin = std::string_view::npos, end = 0;  // from the "#" to behind the bracket
};

Tag nextTag(std::string_view text, size_t from) {
    constexpr size_t LONGEST = 300;  // a limit, or a long text of open brackets would take for ever
    for (size_t at = from; (at = text.find('#', at)) != text.npos; ++at) {
        if (at + 2 >= text.size() || !isalpha(uint8_t(text[at + 1])) || text[at + 2] != '(') continue;
        int open = 0;
        for (size_t end = at + 2; end < std::min(text.size(), at + LONGEST); ++end) {
            open += text[end] == '(' ? 1 : text[end] == ')' ? -1 : 0;
            if (open == 0) return {at, end + 1};
        }
    }
    return {};
}

struct Marks {
    std::optional<Color> color;
    std::string link;
    bool underline = false, italic = false, effect = false, button = false;

    explicit Marks(std::string_view text) {
        while (!text.empty()) {
            const size_t end = std::min(text.find(' '), text.size());
            const std::string_view mark = text.substr(0, end);
            text.remove_prefix(std::min(end + 1, text.size()));
            if (mark.empty()) continue;
            const std::string_view value = mark.substr(1);
            if (mark[0] == '#') color = themeColor(value);
            if (mark[0] == 'U') link = value;
            underline |= mark[0] == 'L';
            italic |= mark[0] == 'P';
            effect |= mark[0] == 'E';
            button |= mark[0] == 'B';
        }
    }
};

std::string words(std::string_view text) {
    std::string clean;
    for (size_t at = 0; at < text.size(); ++at) {
        clean += text[at];
        if (text[at] == '#' && text.substr(at + 1, NO_TAG.size()) == NO_TAG) at += NO_TAG.size();
    }
    return clean;
}

std::unique_ptr<Node> widget(const Marks& marks, std::string_view named) {
    if (marks.effect) {
        constexpr float SIDE = 48, DRAWN = 200;  // size in the text; size at which effects are drawn
        auto place = std::make_unique<Node>();
        place->setSize(SIDE, SIDE);
        loopEffect(*place, named).setScale(SIDE / DRAWN);
        return place;
    }
    auto button = std::make_unique<Node>(Node::Kind::Button);
    button->setStyle("bare").setPicture(named);
    return button;
}
}  // namespace

std::vector<Run> richText(std::string_view markup, const RichLook& look) {
    std::vector<Run> runs;
    const auto add = [&](char kind, const Marks& marks, std::string_view text) {
        if (text.empty()) return;
        Run run;
        if (kind == 'N' && (marks.effect || marks.button)) {
            run.node = widget(marks, text);
        } else if (kind == 'I') {
            run.picture = text;
        } else if (kind != 'N') {
            run.text = words(text);
            const auto white = [](Color color) { return color.r == 255 && color.g == 255 && color.b == 255; };
            if (kind == 'C') {
                if (marks.color && !white(*marks.color)) run.color = *marks.color;
                run.underline = marks.underline;
                run.italic = marks.italic;
            }
            run.bold = look.bold;
            run.outline = look.outline;
        } else {
            return;
        }
        if (look.link && !marks.link.empty()) run.tap = [tell = look.link, link = marks.link] { tell(link); };
        runs.push_back(std::move(run));
    };
    char kind = 'C';
    std::string_view marks;
    for (size_t at = 0;;) {
        const Tag tag = nextTag(markup, at);
        add(kind, Marks(kind == 'C' || kind == 'I' || kind == 'N' ? marks : ""),
            markup.substr(at, std::min(tag.begin, markup.size()) - at));
        if (tag.begin == markup.npos) return runs;
        kind = markup[tag.begin + 1];
        marks = markup.substr(tag.begin + 3, tag.end - tag.begin - 4);
        at = tag.end;
    }
}

Node& setRich(Node& label, std::string_view markup, const RichLook& look) {
    return label.setRuns(richText(markup, look));
}

Node& setQuestion(Node& label, std::string_view markup) {
    std::vector<Run> runs = richText(markup);
    for (Run& run : runs) {
        run.bold = run.color.a > 0;
        if (!run.picture.empty()) run.box = {48, 48};
    }
    return label.setRuns(std::move(runs));
}
