using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>How those walk who play as people do.</summary>
static class Feet
{
    /// <summary>Whoever is so near is there.</summary>
    const float Near = 0.35f;

    extension(Match match)
    {
        /// <summary>Walks on to a place, round all that stands in the way.</summary>
        public void WalkTo(CharacterEntity toy, Vector3 goal)
        {
            var corners = match.PathFinder.FindPath(toy.Pos, goal).SkipWhile(corner => Vector3.Distance(corner, toy.Pos) < Near);
            match.WalkStraight(toy, corners.FirstOrDefault(goal));
        }

        public void WalkStraight(CharacterEntity toy, Vector3 place)
        {
            var way = place - toy.Pos;
            if (way.Length() < Near) match.Movement.Stop(toy);
            else match.Movement.Walk(toy, Space.Normal(way with { Y = 0 }));
        }
    }
}
