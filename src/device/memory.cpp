#include "device/memory.h"

#include <fstream>

long memory_in_use() {
    std::ifstream pages("/proc/self/statm");
    long all = 0, resident = 0;
    pages >> all >> resident;
    return resident * 4 / 1024;
}
