#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <vector>

#include "base/random.h"
#include "net/message.h"
#include "net/packet.h"

/// What a client has to bear with its servers, for as long as somebody says so.
struct Trouble {
    double late = 0;       // seconds until an answer leaves
    bool silent = false;   // takes everything and says nothing
    bool gone = false;     // as if somebody had pulled the plug
    uint32_t mood = 0;     // a seed; each has its own order and its own luck
    bool bad = false;      // the mood, in which the servers also refuse and forget
    bool refuses = false;  // whatever isn't only a question
    bool dearer = false;   // prices have risen, and nobody has told the client: who asks for the old ones is refused
};

/// How the servers feel. It stands between an answer and the line.
///
/// In any mood questions wait, most for less than a second and some for eight, while those asked later are answered;
/// and what one request brings comes in another order, a little apart. In a bad one the servers refuse, swallow an
/// answer or the news that belong to it, tell news twice, announce things, and their clock is a second behind what they
/// say.
///
/// What they say is true when they say it, and messages of one kind keep their order.
class Mood {
public:
    explicit Mood(const Trouble& trouble) : trouble_(trouble) {}

    /// So many seconds later the servers look at this request. Commands are carried out at once, and everything while
    /// somebody else says how late the answers are.
    double patience_for(const Packet& request, const MessageCatalogue& all);
    /// In place of an answer, and of doing anything.
    std::optional<Packet> refuse(const Packet& request, const MessageCatalogue& all);

    struct Said {
        Packet packet;
        double after = 0;  // seconds, since what was said before
    };
    std::vector<Said> say(int request, std::vector<Packet> answers);

private:
    bool chance(double part) { return trouble_.bad && dice().fraction() < part; }
    double delay();
    Random& dice();

    const Trouble& trouble_;
    uint32_t seed_ = 0;
    Random dice_;
    int heard_ = 0;  // requests in a bad mood
};
