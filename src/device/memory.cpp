#include "device/memory.h"

#include <malloc.h>

#include <fstream>

long memory_in_use() {
    malloc_trim(0);
    std::ifstream pages("/proc/self/statm");
    long all = 0, resident = 0, of_files = 0;
    pages >> all >> resident >> of_files;
    return (resident - of_files) * 4 / 1024;
}
