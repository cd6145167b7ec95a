using System.Numerics;
using Base;
using Common;
using Server;

namespace Bench;

/// <summary>How the simulated people walk.</summary>
static class WalkingExtensions
{
    /// <summary>A goal counts as reached at this distance.</summary>
    const float ReachedDistance = 0.35f;

    extension(Match match)
    {
        /// <summary>Walks towards a position, around all obstacles.</summary>
        public void WalkTo(CharacterEntity toy, Vector3 goal)
        {
            var corners = match.PathFinder.FindPath(toy.Pos, goal).SkipWhile(corner => Vector3.Distance(corner, toy.Pos) < ReachedDistance);
            match.WalkStraight(toy, corners.FirstOrDefault(goal));
        }

        public void WalkStraight(CharacterEntity toy, Vector3 place)
        {
            var offset = place - toy.Pos;
            if (offset.Length() < ReachedDistance) match.Movement.Stop(toy);
            else match.Movement.Walk(toy, Space.NormalizeOrZero(offset with { Y = 0 }));
        }
    }
}
