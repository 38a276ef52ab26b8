#include "benches/bench.h"
#include "platform/paint/canvas.h"
#include "platform/widgets/stage.h"
#include "platform/widgets/theme.h"

// A frame of 1,500 widgets: 20 figures of moving parts and a list of 60 cells whose texts change now and then.
BENCH(nodes) {
    Stage stage;
    std::vector<Node*> texts;
    const auto add = [](Node& parent, Node::Kind kind, float x, float y, float width, float height) -> Node& {
        return parent.add(std::make_unique<Node>(kind)).setSize(width, height).setPosition(x, y);
    };
    int count = 0;
    for (int figure = 0; figure < 20; figure++) {
        Node& body =
            add(stage.root, Node::Kind::Panel, float(80 + figure % 5 * 140), float(600 + figure / 5 * 130), 10, 10);
        for (int part = 0; part < 12; part++, count++) {
            Node& node = add(body, Node::Kind::Image, float(part * 3), float(part * 2), 40, 52);
            node.setPicture({"res/icon/Item/item_", part, ".png"});
            node.run(repeat(sequence({rotateTo(20, .4), rotateTo(-20, .4)})));
            node.run(repeat(sequence({moveBy({0, 5}, .3), moveBy({0, -5}, .3)})));
        }
    }
    for (int cell = 0; cell < 60; cell++) {
        Node& card = add(stage.root, Node::Kind::Panel, float(20 + cell % 5 * 136), float(cell / 5 * 50), 134, 50);
        for (int i = 0; i < 18; i++, count++) add(card, Node::Kind::Image, float(10 + i * 6), 25, 34, 34);
        for (int i = 0; i < 3; i++, count++) {
            texts.push_back(&card.add(std::make_unique<Node>(Node::Kind::Text)).setText({"攻击力 +", cell * 10 + i}));
            texts.back()->setFontSize(14);
        }
    }
    figure("nodes", count + 80);
    Canvas canvas;
    std::vector<double> steps, walks;
    for (int frame = 0; frame < 200; frame++) {
        const double begin = seconds();
        for (int i = 0; i < 10; i++) texts[size_t(frame * 10 + i) % texts.size()]->setText({"生命 ", frame * 10 + i});
        stage.frame(1 / 60.);
        const double stepped = seconds();
        canvas.begin(stage.size(), 1);
        draw(stage.root, canvas);
        const double walked = seconds();
        canvas.end();
        if (frame < 20) continue;
        steps.push_back((stepped - begin) * 1000);
        walks.push_back((walked - stepped) * 1000);
    }
    figure("step_ms", median(steps));
    figure("walk_ms", median(walks));

    // A fast finger on 2,000 rows: every frame makes a new one.
    Node& list = stage.root.add(loadLayout("res/ccs/UIMail.csb")).setFill()["ListView_mail"];
    list.fill(std::vector<int>(2000), [](Node& cell, int, int index) {
        cell["Text_mail_title"].setText({"第", index, "封信"});
    });
    stage.frame(0);
    std::vector<double> scrolls;
    for (int frame = 0; frame < 200; frame++) {
        const double begin = seconds();
        list.showRow(frame * 9);
        stage.frame(1 / 60.);
        scrolls.push_back((seconds() - begin) * 1000);
    }
    figure("scroll_ms", median(scrolls));

    const double start = seconds();
    int opened = 0;
    for (; opened < 200; opened++) loadLayout("res/ccs/UIMail.csb");
    figure("layout_ms", (seconds() - start) * 1000 / opened);
}
