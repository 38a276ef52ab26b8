#pragma once
#include "platform/widgets/node.h"

// Texts that mix colours, pictures and effects:
//     可挑战#C(#0E8A54)3#C(#FFFFFF)次，需#I(T0)res/icon/Item/item_8002.png#C(#FFFFFF)50
// A tag consists of "#", a letter and marks in brackets. The letter says what follows, up to the next tag:
//   C  words. Marks: #RRGGBB their colour, L underlined, P italic, U… a link to what is named
//   I  the path of a picture. Marks: T0 a file, T1 a frame of a sheet, U… a link
//   N  a widget. Marks: E the number of an interface effect, B the picture of a button
// White means the label's usual colour.
struct RichLook {
    Color outline{0, 0, 0, 0};
    bool bold = false;
    std::function<void(const std::string& target)> link;  // called when a link is tapped
};

Node& setRich(Node& label, std::string_view markup, const RichLook& = {});  // replaces the label's text
std::vector<Run> richText(std::string_view markup, const RichLook& = {});
// Shows a rich text as a question to the player: coloured words are bold, and pictures are larger.
Node& setQuestion(Node& label, std::string_view markup);

// Call this for everything that players have written (names, messages, notices) before you put it into a rich text. It
// looks the same, but its tags have no effect.
std::string plainText(std::string_view playersWords);
