/*
 * Checks that a spring bone trails behind when its parent moves, keeps its length and swings back
 * to rest. The object is moved by hand between single steps of the loop.
 */
using System.Numerics;
using Engine;

namespace EngineTests.Animation;

public class SpringBoneTests : EngineTest
{
    [Fact]
    public void A_spring_bone_lags_behind_a_movement_and_returns_to_its_rest_position()
    {
        var toy = new SceneObject("Toy");
        var ear = new SceneObject("Ear", toy) { LocalPosition = new(0, 1, 0), LocalAngles = new(10, 0, 0) };
        var spring = ear.Add<SpringBone>();
        // Subtracting the ear's position leaves only the direction and length of the bone, so the
        // movement of the toy itself does not count.
        var before = ear.ToWorld(spring.Tip) - ear.Position;
        for (var i = 0; i < 12; i++)
        {
            toy.LocalPosition += new Vector3(0, 0, 0.08f);
            Loop.Step(1 / 60.0);
        }
        var moving = ear.ToWorld(spring.Tip) - ear.Position;
        Assert.True(moving.Z < before.Z - 0.03f, $"{before} {moving}");
        Assert.Equal(before.Length(), moving.Length(), 0.001f);

        Loop.Run(3);
        Assert.True(Vector3.Distance(before, ear.ToWorld(spring.Tip) - ear.Position) < 0.01f);

        // A leap this large within one step must not make the ear swing.
        toy.LocalPosition = new(50, 0, 0);
        Loop.Step(1 / 60.0);
        Assert.True(Vector3.Distance(before, ear.ToWorld(spring.Tip) - ear.Position) < 0.01f);
        spring.Enabled = false;
        // Disabling gives back the angle the ear had before the spring turned it.
        Assert.Equal(10, ear.LocalAngles.X, 0.01f);
    }
}
