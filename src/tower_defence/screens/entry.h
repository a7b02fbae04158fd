#pragma once

#include "app/view.h"

class QvTeamTd;

/// What the screens behind the entry need of it: it keeps the team that they edit.
class TdEntry : public QVBaseUI {
public:
    virtual const QvTeamTd& get_td_team() const = 0;
    virtual void apply_team_obj(const QvTeamTd& team) = 0;
    virtual void updateEntryView() = 0;
};

/// The chapters, the daily box, and the ways to ranking and shop. It shows when the server has told the progress.
void create_td_model_entry();
