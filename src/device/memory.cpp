#include "device/memory.h"

#include <fstream>

long memory_in_use() {
    std::ifstream pages("/proc/self/statm");
    long all = 0, resident = 0, of_files = 0;
    pages >> all >> resident >> of_files;
    return (resident - of_files) * 4 / 1024;
}
