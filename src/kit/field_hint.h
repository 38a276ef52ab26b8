#pragma once
#include "platform/widgets/text_field.h"

// What a text field shows while it is empty, where that is a row of the texts. For a screen's onInit.
inline void setHint(Node& widget, std::string hint) {
    if (const TextField* field = widget.field()) const_cast<TextField*>(field)->hint = std::move(hint);
}
