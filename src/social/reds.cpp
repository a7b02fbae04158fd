#include <algorithm>

#include "common/hub/red_rule.h"
#include "social/friends/friends_model.h"
#include "social/mail/mail_box.h"
#include "social/social.h"
#include "tables/social/ids.h"

namespace {

RedKeys held_mails() {
    RedKeys keys;
    for (const Mail& mail : get_mail_box().getMailList()) keys.push_back(mail.key.number());
    return keys;
}

bool mail_has_gifts(int64_t number) {
    return std::ranges::any_of(get_mail_box().getMailList(),
                               [&](const Mail& mail) { return mail.is_claimable() && mail.key.number() == number; });
}

}  // namespace

void add_social_reds() {
    add_red_rule({.id = RID_EMAIL_10202, .keys = held_mails, .lit = mail_has_gifts, .built = RedBuilt::OnRefresh});
    add_red_rule({.id = RID_FRIEND_103003, .lit = [] { return !get_friend_model().getApplyList().empty(); }});
    add_red_rule({.id = RID_FRIEND_103004, .lit = [] { return get_friend_model().points_wait(); }});
}
