// A small list that developers load and save from the window, to see that the data folder can be read and
// written.
#pragma once

#include "runtime/scene/describe.hpp"

#include <string>
#include <vector>

namespace game {

struct TestSAItem {
    int num = 0;
    DESCRIBE(TestSAItem, (), num)
};

class TestSACollection {
public:
    static constexpr const char *fName = "TestSA", *fExt = "xml";
    std::vector<TestSAItem> items;

    static std::string FileName();
    static std::string FilePath();
    static std::string GetData();   // the whole file; "" when it can't be read
    static TestSACollection Load(); // empty when the file holds none
    void Save() const;              // throws when the disk refuses
    DESCRIBE(TestSACollection, (), items)
};

} // namespace game
