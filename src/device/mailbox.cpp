#include "device/mailbox.h"

#include <utility>

#include "base/owner.h"
#include "device/browser.h"
#include "device/settings.h"

void Mailbox::post(std::function<void()> news) {
    const std::scoped_lock lock(mutex_);
    waiting_.push_back(std::move(news));
}

void Mailbox::deliver() {
    std::vector<std::function<void()>> news;
    {
        const std::scoped_lock lock(mutex_);
        news = std::exchange(waiting_, {});
    }
    for (const auto& one : news) one();
}

Mailbox& mailbox() { return app().get<Mailbox>(); }

void poll_device() {
    watch_browsers();
    mailbox().deliver();
    save_settings();
}
