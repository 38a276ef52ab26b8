#pragma once
#include "platform/widgets/node.h"

// Texts that mix colours, pictures and effects:
//     可挑战#C(#0E8A54)3#C(#FFFFFF)次，需#I(T0)res/icon/Item/item_8002.png#C(#FFFFFF)50
// A tag is "#", a letter and marks in brackets; what follows it, up to the next tag, is
//   C  words. Marks: #RRGGBB their colour, L underlined, P italic, U… a link to what is named
//   I  the path of a picture. Marks: T0 a file, T1 a frame of a sheet, U… a link
//   N  a widget. Marks: E the number of an interface effect, B the picture of a button
// White stands for the colour that words have on their ground.
struct RichLook {
    Color outline{0, 0, 0, 0}, shadow{0, 0, 0, 0}, glow{0, 0, 0, 0};
    bool bold = false;
    float lineHeight = 0;                                 // 0: that of the font
    std::function<void(const std::string& target)> link;  // a link was tapped
};
Node& setRich(Node& label, std::string_view markup, const RichLook& = {});  // in place of the label's text
std::vector<Run> richText(std::string_view markup, const RichLook& = {});
// As a question to the player: what has a colour of its own is bold, and pictures are larger.
Node& setQuestion(Node& label, std::string_view markup);

// Whatever players have written (names, messages, notices) goes through this before it joins a rich text: it looks the
// same and brings no tags with it.
std::string plainText(std::string_view playersWords);
