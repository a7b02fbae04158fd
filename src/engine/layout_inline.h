#pragma once

// The templates of engine/layout.h.

#include "engine/layout.h"

class RowBase : public Widget {
public:
    RowBase() { set_swallow(false); }
    void take(Owned<Node> body);
    void child_changed(Node& child) override;  // a row that grows
    void resized() override;                   // or is stretched

private:
    Node* body_ = nullptr;
};

template <class Row>
struct RowNode : RowBase {
    Row row{};
};

template <class Row>
Owned<RowNode<Row>> make_row(const Node& near) {
    auto node = make_node<RowNode<Row>>();
    node->take(make_from_template(near, Row::kTemplate));
    Binder binder(*node, Row::kTemplate);
    node->row.bind(binder);
    return node;
}

template <class Part>
requires requires(Part& part, Binder& binder) { part.bind(binder); }
Binder& Binder::operator()(std::string_view path, Part& part) {
    Widget* root = nullptr;
    (*this)(path, root);
    return bind_inside(*root, path, part);
}

template <class Row>
Binder& Binder::row() {
    if (rows_ == Rows::Skip) return *this;
    auto node = make_node<RowNode<Row>>();
    node->take(make_from_template(root_, Row::kTemplate));
    return bind_inside(*node, Row::kTemplate, node->row);
}

template <class Part>
Binder& Binder::bind_inside(Node& root, std::string_view name, Part& part) {
    Binder binder(root, layout_ + "/" + std::string(name), rows_);
    part.bind(binder);
    faults_.insert(faults_.end(), binder.faults().begin(), binder.faults().end());
    return *this;
}

template <class Widgets>
Bound<Widgets> bind_layout(std::vector<std::string>* faults = nullptr) {
    Bound<Widgets> bound{load_ui_layout(Widgets::kLayout), {}};
    if (!bound.node) {
        if (faults) faults->push_back("no layout " + std::string(Widgets::kLayout));
        bound.node = make_node<Widget>();
    }
    Binder binder(*bound.node, Widgets::kLayout, faults ? Binder::Rows::Check : Binder::Rows::Skip);
    bound.widgets.bind(binder);
    if (faults) faults->insert(faults->end(), binder.faults().begin(), binder.faults().end());
    return bound;
}

bool know_layout(void (*check)(std::vector<std::string>& faults));

template <class Widgets>
struct KnownLayout {
    static void check(std::vector<std::string>& faults) { bind_layout<Widgets>(&faults); }
    static inline const bool known = know_layout(check);
};

template <class Widgets>
Bound<Widgets> load_bound() {
    (void)KnownLayout<Widgets>::known;
    return bind_layout<Widgets>();
}
