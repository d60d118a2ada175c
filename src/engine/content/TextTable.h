#pragma once
#include <string>
#include <vector>

// A table of texts: fields parted by commas, below a heading that names them. Quotes hold together what has commas or
// line breaks in it, and two of them in there are one.
class TextTable {
public:
    explicit TextTable(std::string text);

    // The fields of the next line that has any; none after the last.
    std::vector<std::string> ReadLine();

    // What is wrong with a line that has more fields than the heading, and would be cut; empty when all are well.
    static std::string FindFault(std::string text);

private:
    void ReadFields(std::vector<std::string>& fields);

    std::string m_text;
    size_t m_at = 0;
};
