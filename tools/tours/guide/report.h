#pragma once

#include <algorithm>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <vector>

/// What a tour has found: faults, what each screen costs, and the page that shows its pictures.
class Report {
public:
    struct Cost {
        double seconds = 0;  // of the longest frame on the way to the screen, without the servers' share
        double drawing = 0;  // seconds that the first drawing took: its texts may have new glyphs
        double plain = 0;    // seconds that a frame of plain work took beside it; 0: nobody asks for figures
        int draw_calls = 0;
        double painted = 0;  // how often each pixel of the screen, on average
        bool moves = false;  // while nobody touches it
    };

    void begin_size(const std::string& size);
    /// A fault of the hall shows on most screens; it is told at the first.
    void add_fault(const std::string& screen, const std::string& fault);
    /// Of several walks the quickest counts.
    void add_cost(const std::string& screen, Cost cost);
    /// What the client holds after a feature's screens, in MiB.
    void add_memory(long mebibytes) { most_memory_.back() = std::max(most_memory_.back(), mebibytes); }
    void add_picture(const std::string& screen, const std::string& file);

    const std::string& faults() const { return faults_; }
    void print_costs() const;
    bool print_figures() const;  // as the benchmarks do; whether they hold
    bool print_faults() const;   // whether there are none
    void write_page(const std::filesystem::path& file) const;

private:
    bool print_memory() const;

    std::string size_, page_, faults_;
    std::set<std::string> known_;
    std::map<std::string, Cost> costs_;
    std::vector<long> most_memory_;  // of each walk
};
