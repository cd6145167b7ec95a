using System.Numerics;
using Common;

namespace RulesTests;

public class MovementTests
{
    static readonly Vector3 forward = new(0, 0, 1), right = new(1, 0, 0);

    [Fact]
    public void A_course_leads_as_far_as_its_velocity_says()
    {
        MoveTrajectory[] courses =
        [
            new(forward, 4, 0, 30, default, 0, 30),
            MoveTrajectory.Redirect(right * 4, forward, 4, 30, 30),
            MoveTrajectory.Redirect(-forward * 4, forward, 4, 30, 30),
            MoveTrajectory.Slide(new(3, 0, 1), 10),
            new(forward, 2, 0, 0, default, 0, 0),
        ];
        foreach (var course in courses)
        {
            var summed = Vector3.Zero;
            for (var i = 0; i < 20000; i++) summed += course.VelocityAt((i + 0.5f) * 0.00005f) * 0.00005f;
            var way = course.DisplacementAt(1);
            Assert.True(Vector3.Distance(summed, way) < 0.01f, $"{course}: {summed}, {way}");
        }
        Assert.True(MoveTrajectory.Slide(forward * 2, 10).IsOverAt(0.21f));
        Assert.False(MoveTrajectory.Slide(forward * 2, 10).IsOverAt(0.19f));
    }

    [Fact]
    public void A_turn_keeps_what_leads_the_new_way()
    {
        var turned = MoveTrajectory.Redirect(new(3, 0, 3), forward, 4, 30, 30);
        Assert.Equal((3f, 3f, right), (turned.StartSpeed, turned.AsideSpeed, turned.AsideDir));
        Assert.Equal(new Vector3(0, 0, 4), turned.VelocityAt(1));
    }

    [Fact]
    public void Nobody_walks_through_a_wall_of_any_map()
    {
        var random = new Random(7);
        foreach (var name in Base.ContentFiles.Shipped.List("Bundles/Config/Map").Where(name => name != "legend"))
        {
            var map = GameMap.Load(name);
            var ground = new CollisionMap(map);
            foreach (var start in map.Starts) Stray(name, ground, start.Pos);
        }

        void Stray(string map, CollisionMap ground, Vector3 at)
        {
            for (var i = 0; i < 400; i++)
            {
                var angle = random.NextSingle() * MathF.Tau;
                var way = new Vector3(MathF.Sin(angle), 0, MathF.Cos(angle)) * random.NextSingle() * 3;
                var to = ground.Move(at, way, 0.3f, 0);
                Assert.True(ground.IsWalkable(to, 0), $"{map}: from {at} by {way} to {to}");
                Assert.True(Vector3.Distance(at, to) < way.Length() + 0.5f);
                at = to;
            }
        }
    }

    [Fact]
    public void Crates_are_in_the_way_and_who_runs_into_somebody_passes_him()
    {
        var ground = new CollisionMap(GameMap.Load("Playroom"));
        var square = new PhyRectInfo { Hx = 0.5f, Hy = 0.5f };
        var crate = new FixtureEntity { Id = 5, Pos = new(0, 0, 2), Info = new FixtureInfo { PhyRtBodyInfo = square } };
        ground.Add(crate);
        Assert.Equal(1.2f, ground.Move(new(0, 0, 1), forward, 0.3f, 0).Z, 0.01f);
        Assert.False(ground.IsWalkable(crate.Pos, 0));
        ground.Remove(crate);
        Assert.Equal(2, ground.Move(new(0, 0, 1), forward, 0.3f, 0).Z, 0.01f);

        // Who is in him already isn't thrown out, but gets no deeper.
        Vector3[] somebody = [new(0, 2, 0.3f)];
        Assert.Equal(0.4f, Vector3.Distance(new(0, 0, 2), ground.Move(new(0, 0, 1.6f), forward * 0.1f, 0.3f, 0, somebody)), 0.02f);
        Assert.Equal(1.5f, ground.Move(new(0, 0, 1.6f), forward * -0.1f, 0.3f, 0, somebody).Z, 0.01f);

        // Two who run at each other both go round on their right.
        Vector3 a = new(0, 0, -1), b = new(0, 0, 1);
        for (var i = 0; i < 45; i++)
        {
            (a, b) = (Step(a, forward, b), Step(b, -forward, a));
            Assert.True(Vector3.Distance(a, b) > 0.45f);
        }
        Assert.True(a is { X: > 0.1f, Z: > 2 }, $"{a}");
        Assert.True(b is { X: < -0.1f, Z: < -2 }, $"{b}");

        Vector3 Step(Vector3 from, Vector3 ahead, Vector3 other) =>
            ground.Move(from, ahead * 0.1f, 0.3f, 0, [new(other.X, other.Z, 0.3f)]);
    }
}
