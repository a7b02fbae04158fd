#pragma once

#include "common/cells/cell.h"
#include "social/mail/mail.h"

void createMailListUI();           // the box; an open one closes first
void createMailShow(MailKey key);  // one of its mails
void removeMailShow();

Owned<Cell> create_annex_cell(const MailAnnex& annex, float height);  // takes no touches
