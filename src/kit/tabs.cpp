#include "kit/tabs.h"

#include "frame/dlg_manager.h"

Tabs::Tabs(Node& bar, std::function<void(int64_t page)> show, std::function<bool(int64_t page)> may)
    : _bar(bar), _show(std::move(show)) {
    Node* const own = bar.role("tabs");
    for (const auto& child : (own ? own : &bar)->children)
        if (child->kind == Node::Kind::Button) _buttons.push_back(child.get());
    for (size_t i = 0; i < _buttons.size(); i++)
        _buttons[i]->onTap([this, may, page = int64_t(i) + 1] {
            if (page == _page || (may && !may(page))) return;
            select(page);
        });
}

Node& Tabs::button(int64_t page) {
    if (page >= 1 && page <= int64_t(_buttons.size())) return *_buttons[size_t(page - 1)];
    return _bar[{"Button_of_page_", page}];
}

void Tabs::select(int64_t page) {
    _page = page;
    for (size_t i = 0; i < _buttons.size(); i++) _buttons[i]->setBright(int64_t(i) + 1 != page);
    Cause turning = g_manager->cause;
    turning.turnsPage = true;
    const Because because(turning);
    _show(page);
}
