#include "tools/textcheck/check/TextCheck.h"

#include <iostream>

// Says which texts are missing, unused or broken.

int main()
{
    const std::vector<std::string> complaints = TextCheck::OfTheGame().Complaints();
    for (const std::string& complaint : complaints) std::cout << complaint << '\n';
    return complaints.empty() ? 0 : 1;
}
