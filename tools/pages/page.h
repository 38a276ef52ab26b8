#pragma once
#include <string>
#include <string_view>

class Stage;

// A page that only the tools show: one source file in tools/pages/, found by the build. It fills a stage and may give
// it another size.
//     PAGE(gallery) { stage.setSize({1440, 2000}); stage.root.add(…); }
struct Page {
    Page(const char* name, void (*fill)(Stage&));
};

#define PAGE(name)                                       \
    static void page_##name(Stage&);                     \
    static const Page pageOf_##name(#name, page_##name); \
    static void page_##name(Stage& stage)
