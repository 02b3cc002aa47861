#pragma once
#include "tournaments/contest/ContestServer.h"

namespace velmora {

/// A union in a contest, as the server keeps it. Its members bring the points together.
class UnionCrew {
public:
    UnionCrew(ServerPlayer& caller, const ContestRound& round, std::string home);
    static std::vector<std::string> AllIn(ServerPlayer& caller, const ContestRound& round);   // a hundred at most

    std::string Goal() const;   // of the contest: what brings points
    int League() const { return league; }
    int MostADay() const;   // nobody earns more for it
    /// The best first. Who has left stays among them, with his points.
    std::vector<ContestRacer> Members() const;
    std::int64_t Score() const;

    /// It gets a room with the first points of one of its members.
    void Enter();
    const std::string& Room() const { return room; }   // empty: it has none yet
    int Expected() const { return expected; }          // in the end, as it was when it entered
    /// Unions that play, and others that are always there. The best first.
    std::vector<ContestRacer> Board() const;
    /// On a board, unless it is gone.
    void AddTo(std::vector<ContestRacer>& board) const;
    /// It is over, and leads the union to its next league, once.
    void Settle();

    void DebugExpect(int points);   // its rivals follow

private:
    int LeagueSoFar() const;
    int WhatMembersBring() const;
    double ZealOf(const std::string& person) const;
    int InventedPoints(const std::string& person) const;

    ServerPlayer& caller;
    const ContestRound round;
    const std::string home;
    std::string room;
    int league = 0, expected = 0;
    int usual = 0;   // what a member brings who does most of what he can
};

}
