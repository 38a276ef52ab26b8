#pragma once
#include <algorithm>

#include "platform/widgets/node.h"

enum class Key : uint8_t { Enter, Tab, Escape, Backspace, Delete, Left, Right, Up, Down, Home, End, SelectAll };

// What a text field has beside its text: a caret, a selection and the unfinished text of the input method.
class TextField {
public:
    explicit TextField(Node& widget) : _widget(widget) {}

    std::string hint;  // shown while it is empty
    int most = 0;      // letters; 0: any number
    bool secret = false;

    // For drawing, in the widget's space
    bool focused() const { return _focused; }
    bool showsHint() const;
    std::optional<Rect> caret() const;   // while it is focused
    std::vector<Rect> selected() const;  // one a line
    std::vector<Rect> composing() const;

    // For the stage
    void focus(bool on);
    void type(std::string_view text);
    void compose(std::string_view text);
    void key(Key, bool select);
    void tap(Point at, bool select);  // puts the caret there
    void selectAll();
    std::string shown() const;      // includes unfinished text; a secret is shown as dots
    float shift(float room) const;  // how far a long text is moved to keep the caret visible
    void caretToEnd();              // also after code has set another text

private:
    Node& _widget;
    size_t _caret = 0, _mark = 0;  // bytes of the text; the selection lies between them
    std::string _composing;
    bool _focused = false;

    size_t begin() const { return std::min(_caret, _mark); }
    size_t end() const { return std::max(_caret, _mark); }
    void replace(std::string_view text);  // the selection
    size_t inShown(size_t at) const;
    size_t inComposing() const;         // how many bytes are shown for the unfinished text
    Point placeOf(size_t shown) const;  // the foot of the caret
    std::vector<Rect> marked(size_t begin, size_t end) const;
};
