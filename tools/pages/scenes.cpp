// Every <Scene> of res/look/, as a hub and as a header.
#include "pages/page.h"
#include "platform/widgets/stage.h"
#include "platform/xml.h"
#include "standin/look_book.h"

PAGE(scenes) {
    const std::vector<std::string> names = lookBook().sceneNames();
    constexpr size_t COLUMNS = 8;
    stage.setSize({float(COLUMNS) * 248 + 8, float((names.size() + COLUMNS - 1) / COLUMNS) * 410 + 8});
    std::string all = "<Layout><Panel style='page' arrange='row' wrap='true' align='left' gap='8' padding='8'>";
    for (const std::string& name : names)
        all +=
            "<Panel arrange='column' gap='2' width='240' height='402'><Image width='240' height='300' "
            "style='background' fill='false' picture='scene/" +
            name + "'/><Image width='240' height='66' picture='header/" + name + "'/><Text size='20' text='" + name +
            "'/></Panel>";
    stage.root.add(readLayout(XmlFile("scenes", all + "</Panel></Layout>"))).setFill();
}
