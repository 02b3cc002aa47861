/*
 * Keeps the server's data in one SQLite file. Opening sets up the connection and then lets Build
 * bring the registered tables up to date within a single Change. Queries go through Statement,
 * which borrows a prepared statement from the map, binds the values, steps through the rows and
 * resets it. Fail turns errors of SQLite into exceptions, of which BrokenWorld makes the
 * constructor put the file aside and begin anew.
 */
#include "platform/server/ServerWorld.h"
#include "engine/Log.h"
#include "engine/file/File.h"
#include <filesystem>
#include <memory>
#include <sqlite3.h>
#include <stdexcept>

namespace velmora {

static constexpr int patience = 5000;   // ms, while another one writes

// The private constructor has finished before this body runs, so the destructor closes the
// connection even if something here throws.
ServerWorld::ServerWorld(const std::string& path) : ServerWorld() {
    if (!MakeFolder(std::filesystem::path(path).parent_path().string())) throw std::runtime_error("There is no folder for " + path);
    if (!IsThere(path)) WriteWhole(path, "");   // a file that only its owner may read
    try {
        Open(path);
    } catch (const BrokenWorld&) {
        Close();
        PutAside(path);
        Open(path);
    }
}

void ServerWorld::PutAside(const std::string& path) {
    if (!velmora::PutAside(path)) throw std::runtime_error("The server's world can't be read: " + path);
    // These belong to the file that has gone; SQLite must not find them beside a new one of the
    // same name.
    for (const char* rest : {"-wal", "-shm"}) DeleteFile(path + rest);
}

std::string ServerWorld::Copy() {
    sqlite3_int64 size = 0;
    const std::unique_ptr<unsigned char, decltype(&sqlite3_free)> bytes(sqlite3_serialize(file, "main", &size, 0), sqlite3_free);
    if (!bytes) Fail();
    return {reinterpret_cast<const char*>(bytes.get()), std::size_t(size)};
}

bool ServerWorld::Replace(const std::string& path, const std::string& copy) {
    const std::string next = path + ".next";
    // A ".bad" from an earlier attempt has to go too, since its presence is the verdict further
    // down.
    for (const char* part : {"", "-wal", "-shm", ".bad"}) DeleteFile(next + part);
    if (!WriteWhole(next, copy)) throw std::runtime_error("There is no room for another world");
    { ServerWorld check(next); }   // also brings it up to date
    // The constructor doesn't throw for a broken copy but puts it aside and makes an empty world,
    // which must not replace the real one.
    if (IsThere(next + ".bad")) return DeleteFile(next), DeleteFile(next + ".bad"), false;
    for (const char* rest : {"-wal", "-shm"}) DeleteFile(path + rest);
    return MoveFile(next, path);
}

void ServerWorld::Open(const std::string& path) {
    // With NOMUTEX SQLite doesn't guard the connection, so only one thread at a time may use this
    // object.
    if (sqlite3_open_v2(path.c_str(), &file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr) != SQLITE_OK)
        Fail();
    sqlite3_busy_timeout(file, patience);
    Do("PRAGMA journal_mode = WAL");
    Do("PRAGMA synchronous = FULL");   // an answered call survives a power cut
    Do("PRAGMA foreign_keys = ON");
    Change change(*this);
    Do("CREATE TABLE IF NOT EXISTS built (name TEXT PRIMARY KEY, steps INTEGER NOT NULL) STRICT");
    for (const auto& table : ServerTable::All()) Build(table.name, table.offer);
    change.Keep();
}

// Runs only the steps this world hasn't had: with a CREATE and two changes, a world that has 1 on
// record gets the last two.
void ServerWorld::Build(std::string_view table, const std::vector<Sql>& steps) {
    const std::size_t done = First<std::size_t>("SELECT steps FROM built WHERE name = ?", table).value_or(0);
    if (done >= steps.size()) return;   // more: a newer game was here
    for (std::size_t i = done; i < steps.size(); ++i)
        if (sqlite3_exec(file, steps[i].text, nullptr, nullptr, nullptr) != SQLITE_OK) Fail();
    Do("INSERT OR REPLACE INTO built VALUES (?, ?)", table, steps.size());
}

ServerWorld::~ServerWorld() { Close(); }

void ServerWorld::Close() {
    // Comes before the close, which SQLite refuses while statements are left.
    for (auto& [sql, statement] : prepared) sqlite3_finalize(statement);
    prepared.clear();
    sqlite3_close(file);
    file = nullptr;
}

int ServerWorld::Changes() { return sqlite3_changes(file); }
void ServerWorld::Fail() {
    const int error = sqlite3_errcode(file);
    const std::string what = Format("The server's world: {0}", sqlite3_errmsg(file));
    // Only these two say that the file itself is bad. A lock or a full disk must not get a good
    // world put aside.
    if (error == SQLITE_NOTADB || error == SQLITE_CORRUPT) throw BrokenWorld(what);
    throw std::runtime_error(what);
}

void ServerWorld::Change::Keep() {
    world.Do("COMMIT");
    // Set only after the commit has succeeded; if that throws, the destructor still rolls back.
    isKept = true;
}

/// Some failures have ended it already.
ServerWorld::Change::~Change() {
    // Not through Do, which may throw, as a destructor must not.
    if (!isKept && !sqlite3_get_autocommit(world.file)) sqlite3_exec(world.file, "ROLLBACK", nullptr, nullptr, nullptr);
}

ServerWorld::Statement::Statement(ServerWorld& world, Sql sql) : world(world) {
    // The address is the key, not the text. That works because Sql takes only constants, which
    // stay where they are.
    sqlite3_stmt*& known = world.prepared[sql.text];
    if (!known) Check(sqlite3_prepare_v3(world.file, sql.text, -1, SQLITE_PREPARE_PERSISTENT, &known, nullptr));
    statement = known;
}

ServerWorld::Statement::~Statement() {
    // Until it is reset, a statement may hold its lock on the file, and the next use couldn't bind
    // to it.
    sqlite3_reset(statement);
    sqlite3_clear_bindings(statement);
}

void ServerWorld::Statement::Check(int result) {
    if (result != SQLITE_OK) world.Fail();
}

void ServerWorld::Statement::Bind(std::int64_t value) { Check(sqlite3_bind_int64(statement, ++bound, value)); }
void ServerWorld::Statement::Bind(double value) { Check(sqlite3_bind_double(statement, ++bound, value)); }
void ServerWorld::Statement::Bind(std::string_view value) {
    // A view without data would bind NULL, which a NOT NULL column refuses, instead of an empty
    // text.
    Check(sqlite3_bind_text64(statement, ++bound, value.empty() ? "" : value.data(), value.size(), SQLITE_TRANSIENT, SQLITE_UTF8));
}

bool ServerWorld::Statement::Next() {
    const int result = sqlite3_step(statement);
    if (result != SQLITE_ROW && result != SQLITE_DONE) world.Fail();
    return result == SQLITE_ROW;
}

std::int64_t ServerWorld::Statement::Whole(int column) { return sqlite3_column_int64(statement, column); }
double ServerWorld::Statement::Real(int column) { return sqlite3_column_double(statement, column); }
std::string ServerWorld::Statement::Text(int column) {
    const auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
    // The length is asked after the text, because fetching may convert the value. It also keeps
    // zero bytes inside; NULL becomes an empty string.
    return text ? std::string(text, std::size_t(sqlite3_column_bytes(statement, column))) : "";
}

}
