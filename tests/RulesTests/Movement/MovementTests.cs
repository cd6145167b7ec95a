/*
 * Checks MoveTrajectory's formulas against hand-computed values and CollisionMap's moves against
 * shipped maps. The trajectory tests need no map. The map tests build a CollisionMap from a
 * GameMap and feed each result of Move back in as the next start, so an error in one step carries
 * into the following ones. Vectors lie in the XZ plane, with Y staying 0.
 */
using System.Numerics;
using Common;

namespace RulesTests;

public class MovementTests
{
    static readonly Vector3 forward = new(0, 0, 1), right = new(1, 0, 0);

    [Fact]
    public void The_displacement_of_a_trajectory_matches_its_velocity()
    {
        // The cases cover speeding up from rest, turning by 90 and by 180 degrees, sliding to a
        // halt, and a constant speed with zero acceleration, where a formula that divides by the
        // acceleration would fail.
        MoveTrajectory[] trajectories =
        [
            new(forward, 4, 0, 30, default, 0, 30),
            MoveTrajectory.Redirect(right * 4, forward, 4, 30, 30),
            MoveTrajectory.Redirect(-forward * 4, forward, 4, 30, 30),
            MoveTrajectory.Slide(new(3, 0, 1), 10),
            new(forward, 2, 0, 0, default, 0, 0),
        ];
        foreach (var trajectory in trajectories)
        {
            var summed = Vector3.Zero;
            // Sums the velocity at the middle of 20000 steps of 0.00005 s, which makes exactly one
            // second, the time passed to DisplacementAt below. Midpoints keep the error of the sum
            // far below the tolerance of 0.01.
            for (var i = 0; i < 20000; i++) summed += trajectory.VelocityAt((i + 0.5f) * 0.00005f) * 0.00005f;
            var displacement = trajectory.DisplacementAt(1);
            Assert.True(Vector3.Distance(summed, displacement) < 0.01f, $"{trajectory}: {summed}, {displacement}");
        }
        // A speed of 2 that falls by 10 per second reaches zero after 0.2 s, so the two checks lie
        // just after and just before that moment.
        Assert.True(MoveTrajectory.Slide(forward * 2, 10).HasStoppedAt(0.21f));
        Assert.False(MoveTrajectory.Slide(forward * 2, 10).HasStoppedAt(0.19f));
    }

    [Fact]
    public void A_turn_keeps_the_speed_in_the_new_direction()
    {
        var turned = MoveTrajectory.Redirect(new(3, 0, 3), forward, 4, 30, 30);
        // The velocity (3, 0, 3) splits into 3 along forward and 3 along right. After a second the
        // sideways part is gone and the forward speed has reached 4.
        Assert.Equal((3f, 3f, right), (turned.StartSpeed, turned.LateralSpeed, turned.LateralDir));
        Assert.Equal(new Vector3(0, 0, 4), turned.VelocityAt(1));
    }

    [Fact]
    public void Nobody_walks_through_a_wall_of_any_map()
    {
        // The fixed seed repeats the same walks in each run, so a failure can be reproduced from
        // its message.
        var random = new Random(7);
        foreach (var name in Base.ContentFiles.Shipped.List("Bundles/Config/Map").Where(name => name != "legend"))
        {
            var map = GameMap.Load(name);
            var ground = new CollisionMap(map);
            foreach (var start in map.Starts) WalkAtRandom(name, ground, start.Pos);
        }

        void WalkAtRandom(string map, CollisionMap ground, Vector3 position)
        {
            for (var i = 0; i < 400; i++)
            {
                var angle = random.NextSingle() * MathF.Tau;
                var offset = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * random.NextSingle() * 3;
                var target = ground.Move(position, offset, 0.3f, 0);
                Assert.True(ground.IsWalkable(target, 0), $"{map}: from {position} by {offset} to {target}");
                // Sliding along a wall may lead away from the requested offset, but the step may
                // exceed its length by less than half a unit. This catches jumps to a distant
                // walkable spot, which the check above would accept.
                Assert.True(Vector3.Distance(position, target) < offset.Length() + 0.5f);
                position = target;
            }
        }
    }

    [Fact]
    public void Crates_block_toys_and_toys_that_meet_pass_each_other()
    {
        var ground = new CollisionMap(GameMap.Load("Playroom"));
        var square = new PhyRectInfo { Hx = 0.5f, Hy = 0.5f };
        var crate = new FixtureEntity { Id = 5, Pos = new(0, 0, 2), Info = new FixtureInfo { PhyRtBodyInfo = square } };
        ground.Add(crate);
        // The crate's near face is at 2 - 0.5 = 1.5, and a toy of radius 0.3 stops at 1.5 - 0.3 =
        // 1.2. Without the crate the same step ends at 2.
        Assert.Equal(1.2f, ground.Move(new(0, 0, 1), forward, 0.3f, 0).Z, 0.01f);
        Assert.False(ground.IsWalkable(crate.Pos, 0));
        ground.Remove(crate);
        Assert.Equal(2, ground.Move(new(0, 0, 1), forward, 0.3f, 0).Z, 0.01f);

        // A toy that already overlaps another one isn't pushed out, but it gets no deeper.
        Vector3[] others = [new(0, 2, 0.3f)];
        // Two radii of 0.3 need a distance of 0.6, but the toys start 0.4 apart. A step towards
        // the other must keep 0.4, while a step away is carried out in full, from 1.6 to 1.5.
        Assert.Equal(0.4f, Vector3.Distance(new(0, 0, 2), ground.Move(new(0, 0, 1.6f), forward * 0.1f, 0.3f, 0, others)), 0.02f);
        Assert.Equal(1.5f, ground.Move(new(0, 0, 1.6f), forward * -0.1f, 0.3f, 0, others).Z, 0.01f);

        // Two toys that run at each other both pass on their right.
        Vector3 a = new(0, 0, -1), b = new(0, 0, 1);
        // Both steps are computed from the old positions before the tuple is assigned, so neither
        // toy has the advantage of moving first. 45 steps of 0.1 give 4.5 units of travel, enough
        // to get from -1 past 2 despite the detour.
        for (var i = 0; i < 45; i++)
        {
            (a, b) = (Step(a, forward, b), Step(b, -forward, a));
            Assert.True(Vector3.Distance(a, b) > 0.45f);
        }
        Assert.True(a is { X: > 0.1f, Z: > 2 }, $"{a}");
        Assert.True(b is { X: < -0.1f, Z: < -2 }, $"{b}");

        // Other toys are passed as circles packed into a Vector3: x, z and radius, not a position.
        Vector3 Step(Vector3 from, Vector3 ahead, Vector3 other) =>
            ground.Move(from, ahead * 0.1f, 0.3f, 0, [new(other.X, other.Z, 0.3f)]);
    }
}
