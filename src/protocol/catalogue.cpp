#include "protocol/catalogue.h"

#include "protocol/artifact.h"
#include "protocol/bag.h"

void add_all_messages(MessageCatalogue& all) {
    add_bag_messages(all);
    add_artifact_messages(all);
}
