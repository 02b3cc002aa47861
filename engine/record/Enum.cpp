/*
 * Turns the source text of an enumeration into rows of name and value, and finds either by the
 * other. The first lookup parses the text under a lock and publishes the table; later ones read
 * its rows without the lock. Only texts for numbers without a name are added afterwards.
 */
#include "engine/record/Enum.h"
#include <cstdlib>
#include <deque>
#include <mutex>
#include <stdexcept>
#include <string>
#include <vector>

namespace velmora {

struct EnumNames::Table {
    struct Row {
        std::string_view name;
        int value;
    };
    std::vector<Row> rows;
    mutable std::deque<std::string> numbers;
};

static std::string_view Trim(std::string_view text) {
    std::size_t begin = text.find_first_not_of(' ');
    return begin == text.npos ? "" : text.substr(begin, text.find_last_not_of(' ') - begin + 1);
}

static std::mutex lock;   // workers read records too

const EnumNames::Table& EnumNames::Read() const {
    // Pairs with the release below: whoever sees the pointer also sees the filled rows.
    if (const Table* read = __atomic_load_n(&table, __ATOMIC_ACQUIRE)) return *read;
    std::lock_guard guard(lock);
    // Another thread may have made it during the wait for the lock.
    if (table) return *table;
    auto* made = new Table;
    int next = 0;
    for (std::string_view rest = source; !Trim(rest).empty();) {
        std::string_view item = rest.substr(0, rest.find(','));
        rest.remove_prefix(std::min(rest.size(), item.size() + 1));
        std::size_t equals = item.find('=');
        if (equals != item.npos) {
            std::string value(Trim(item.substr(equals + 1)));
            char* end = nullptr;
            next = int(std::strtol(value.c_str(), &end, 0));
            // Something is left after the number, so it must be a name from an earlier row.
            if (*end) {
                const Table::Row* same = nullptr;
                for (const Table::Row& row : made->rows)
                    if (row.name == value) same = &row;
                if (!same) throw std::logic_error("an ENUM takes numbers and its own names, not " + value);
                next = same->value;
            }
        }
        made->rows.push_back({Trim(item.substr(0, equals)), next});
        // Unsigned, so that counting on from the greatest int wraps instead of overflowing.
        next = int(unsigned(next) + 1);
    }
    __atomic_store_n(&table, made, __ATOMIC_RELEASE);
    return *made;
}

std::string_view EnumNames::ToText(int value) const {
    const Table& t = Read();
    for (const Table::Row& row : t.rows)
        if (row.value == value) return row.name;
    // Taken only after Read, which may lock the same mutex.
    std::lock_guard guard(lock);
    std::string number = std::to_string(value);
    for (const std::string& known : t.numbers)
        if (known == number) return known;
    // A deque doesn't move its strings when it grows at the end, so views given out earlier stay
    // valid.
    return t.numbers.emplace_back(std::move(number));
}

bool EnumNames::FromText(std::string_view name, int& value) const {
    for (const Table::Row& row : Read().rows)
        if (row.name == name) {
            value = row.value;
            return true;
        }
    return false;
}

}
