#pragma once

class Label;

/// One of the castle's figures while the line-up is edited: "1200(+340)". When what the heroes add changes, it counts
/// there in a second and a half, and a second text in green or red says what is still to come. Its owner steps it.
class QvMoreAtr {
public:
    QvMoreAtr(Label& value, Label& change) : mNdShow(value), mNdDiff(change) {}

    void update_more_atr(double base, double more, bool animate);
    void run_more_anima(double dt);
    bool is_anima_over() const { return !mbAnima; }
    void finish_text_anima();  // the texts stay as they are until they are next written
    void update_text_node();

private:
    Label& mNdShow;
    Label& mNdDiff;
    double mAtrBase = 0, mAtrMore = 0;
    double mDifAtr = 0;  // what is still to be counted
    double mfPerS = 0;
    bool mbAnima = false;
};
