#include "kit/praise.h"

#include "frame/frame.h"
#include "tables/player.h"

bool Praise::isOwn(const Ranked& entry) const { return isMe ? isMe(entry.who) : ::isMe(entry.who); }

bool Praise::refuses(const Ranked& entry) const {
    const auto rule = g_tab<TAB_Thumbsup>(limitRow);
    if (isOwn(entry))
        g_showTipsById(1185 /*不能给自己点赞*/);
    else if (rule && given && *given >= rule->Limit)
        g_showTipsById(1611 /*今日点赞次数已用完*/);
    else if (rule && entry.place > rule->TopNum)
        g_showTipsById(1840 /*只能为前%s名点赞*/, {rule->TopNum});
    else
        return false;
    return true;
}

void Praise::count(int64_t place, int64_t praisednum) const {
    if (given) *given = praisednum;
    for (std::vector<Ranked>* list : lists)
        for (Ranked& row : *list)
            if (row.place == place) {
                row.praise++;
                row.canPraise = false;
            }
}

void Praise::offer(UIBase& screen, Node& row, const Ranked& entry) const {
    Node* const button = row.role("like");
    if (!button) return report({screen.name(), " has no button of role like"});
    const Fn redraw = [shown = ScreenRef(screen)] { shown->drawUI(); };
    const Answered answered = [rules = *this, place = entry.place, redraw](const auto& award, int64_t praisednum) {
        for (const item::Award& line : award)
            g_showListTips(g_getStrById(1564 /*获得%s%s*/, {line.configid, line.count}));
        rules.count(place, praisednum);
        redraw();
    };
    button->setGrey(!entry.canPraise || isOwn(entry)).onTap([rules = *this, button, entry, answered, redraw] {
        if (!rules.refuses(entry) && rules.send(entry, answered, redraw)) button->setGrey(true);
    });
}
