#pragma once
#include "core/Installer.h"
#include <cstdint>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <tuple>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace velmora {

/// A statement as it stands in the source: the compiler refuses one that is put together while the server runs.
struct Sql {
    consteval Sql(const char* text) : text(text) {}
    const char* text;
};

/// What a feature keeps on the server: `static const ServerTable chests("chest", "CREATE TABLE IF NOT EXISTS chest (...) STRICT");`
/// Once players have such a world, that text stays as it is. What changes comes after it, and is done once to each world:
/// `{"ALTER TABLE chest ADD COLUMN level INTEGER NOT NULL DEFAULT 0"}`.
class ServerTable : Named<std::vector<Sql>> {
public:
    ServerTable(std::string_view name, Sql create, std::initializer_list<Sql> changes = {}) : Named(name, {create}) {
        auto& steps = All().back().offer;
        steps.insert(steps.end(), changes);
    }

private:
    friend class ServerWorld;
};

/// The file makes no sense.
struct BrokenWorld : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Everything that the server knows, in one file. Several may use it at the same time: a game, and a server beside it.
///
///     for (const auto& [id, score] : world.Find<std::string, int>("SELECT player, score FROM rival WHERE room = ?", room)) ...
///     for (const std::string& id : world.Find<std::string>("SELECT player FROM rival")) ...
class ServerWorld {
public:
    /// Throws when it can't be opened. One that makes no sense is put aside, and a new one begins.
    explicit ServerWorld(const std::string& file);
    ServerWorld(const ServerWorld&) = delete;
    ~ServerWorld();
    static void PutAside(const std::string& file);

    /// All of it as bytes: they are such a file.
    std::string Copy();
    /// Puts that in the place of a world which nobody uses. False when it makes no sense: then that one stays.
    static bool Replace(const std::string& file, const std::string& copy);

    template <class... Column, class... A> auto Find(Sql sql, const A&... values) {
        Statement statement(*this, sql);
        (statement.Bind(values), ...);
        using Row = std::conditional_t<sizeof...(Column) == 1, std::tuple_element_t<0, std::tuple<Column...>>, std::tuple<Column...>>;
        std::vector<Row> rows;
        while (statement.Next()) {
            int column = 0;
            rows.push_back(Row{statement.template Get<Column>(column++)...});
        }
        return rows;
    }
    template <class... Column, class... A> auto First(Sql sql, const A&... values) {
        auto rows = Find<Column...>(sql, values...);
        return rows.empty() ? std::nullopt : std::optional(std::move(rows.front()));
    }
    /// How many rows it has changed.
    template <class... A> int Do(Sql sql, const A&... values) {
        Statement statement(*this, sql);
        (statement.Bind(values), ...);
        while (statement.Next()) {}
        return Changes();
    }

    /// All that is done while it lives holds after Keep, also when the machine then stops; without it nothing does.
    class Change {
    public:
        explicit Change(ServerWorld& world) : world(world) { world.Do("BEGIN IMMEDIATE"); }
        Change(const Change&) = delete;
        ~Change();
        void Keep();

    private:
        ServerWorld& world;
        bool isKept = false;
    };

private:
    class Statement {
    public:
        Statement(ServerWorld& world, Sql sql);
        Statement(const Statement&) = delete;
        ~Statement();
        void Bind(std::int64_t value);
        void Bind(double value);
        void Bind(std::string_view value);
        template <std::integral T> void Bind(T value) { Bind(std::int64_t(value)); }
        bool Next();
        template <class T> T Get(int column) {
            if constexpr (std::is_same_v<T, std::string>) return Text(column);
            else if constexpr (std::is_floating_point_v<T>) return T(Real(column));
            else return T(Whole(column));
        }

    private:
        std::int64_t Whole(int column);
        double Real(int column);
        std::string Text(int column);
        void Check(int result);

        ServerWorld& world;
        sqlite3_stmt* statement;
        int bound = 0;
    };

    ServerWorld() = default;
    void Open(const std::string& file);
    void Build(std::string_view table, const std::vector<Sql>& steps);
    void Close();
    int Changes();
    [[noreturn]] void Fail();

    sqlite3* file = nullptr;
    std::map<const char*, sqlite3_stmt*> prepared;
};

}
