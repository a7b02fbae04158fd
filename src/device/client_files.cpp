/*
 * Fills the resource search path in a fixed order, dropping broken packages before the installed
 * ones are opened.
 */
#include "device/client_files.h"

#include <cstdlib>

#include "base/files.h"
#include "device/installed.h"

void open_client_files() {
    open_built_content();
    forget_broken_packages();
    open_installed_packages();
    if (const char* first = std::getenv("CASTLE_CONTENT")) resource_files().add_folder(first, true);
}
