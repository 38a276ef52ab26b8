#pragma once
#include "platform/widgets/text_field.h"

// Sets the placeholder of a text field from code, if it is a row of the text table. Call this in onInit.
inline void setHint(Node& widget, std::string hint) {
    if (const TextField* field = widget.field()) const_cast<TextField*>(field)->hint = std::move(hint);
}
