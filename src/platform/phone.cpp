#include "platform/phone.h"

PhoneLayer* phoneLayer = nullptr;
void tellPhone(std::string_view method, const std::vector<std::string>& arguments) {
    if (phoneLayer) phoneLayer->call(method, arguments);
}
