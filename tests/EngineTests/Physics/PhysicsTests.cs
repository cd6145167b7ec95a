/*
 * Checks rays and character movement against colliders that are built in code. AddWall places the
 * boxes, and Doorbell writes down the contacts it is told of in their order, so that a missing or
 * doubled one shows. Rays are cast without a step of the loop, while the walking test steps the
 * loop after each move.
 */
using System.Numerics;
using Base;
using Engine;

namespace EngineTests;

public class Doorbell : Component, IContactListener
{
    public readonly List<string> Rings = [];
    void IContactListener.TouchBegun(Collider own, Collider other, Vector3 point) => Rings.Add("in " + other.Obj.Name);
    void IContactListener.TouchEnded(Collider own, Collider other) => Rings.Add("out " + other.Obj.Name);
}

public class PhysicsTests : EngineTest
{
    static BoxCollider AddWall(string layer, Vector3 at, Vector3 size)
    {
        var wall = new SceneObject(layer) { Position = at, Layer = layer }.Add<BoxCollider>();
        wall.Size = size;
        return wall;
    }

    [Fact]
    public void Rays_hit_the_nearest_collider_on_their_layers()
    {
        AddWall("LowWall", new(0, 0, 5), new(4, 4, 1));
        var far = AddWall("Default", new(0, 0, 9), Vector3.One);
        // Turned by 45 degrees, the unit cube points an edge at the ray, half a diagonal (√0.5 ≈
        // 0.71) before its middle at 9.
        far.Obj.Angles = new(0, 45, 0);
        var ball = new SceneObject("ball") { Position = new(3, 0, 0), Layer = "Ball" }.Add<CapsuleCollider>();
        var forward = new Ray(Vector3.Zero, Space.Forward);
        // The front of the low wall is at 5 - 0.5 = 4.5, so the ray of length 4 below ends before
        // it.
        Assert.Equal(4.5f, Rays.Cast(forward, 100, LayerMask.All)!.Value.Distance, 0.001f);
        Assert.Equal(9 - MathF.Sqrt(0.5f), Rays.Cast(forward, 100, Layers.Mask("Default"))!.Value.Distance, 0.001f);
        Assert.Null(Rays.Cast(forward, 4, LayerMask.All));
        var hit = Rays.Cast(new(Vector3.Zero, Space.Right), 100, LayerMask.All)!.Value;
        Assert.Same(ball, hit.Collider);
        Assert.Equal(2.5f, hit.Distance);
        Assert.Equal(-1, hit.Normal.X, 0.001f);
        ball.Enabled = false;
        Assert.Null(Rays.Cast(new(Vector3.Zero, Space.Right), 100, LayerMask.All));
    }

    [Fact]
    public void A_character_slides_along_walls_and_triggers_contacts()
    {
        AddWall("Default", new(0, 0, 2), new(20, 2, 1));
        var door = AddWall("Default", new(3, 0, 1), new(0.5f, 2, 0.5f));
        // As a trigger it reports the walker but doesn't stop it, though it stands in its way.
        door.Trigger = true;
        var bell = door.Obj.Add<Doorbell>();
        var walker = new SceneObject("walker").Add<CharacterController>();
        var body = walker.Obj.Add<CapsuleCollider>();
        body.Radius = 0.3f;
        body.Height = 1.3f;
        body.Centre = new(0, 0.65f, 0);
        walker.Obj.Add<DynamicBody>();
        // A moving body inside another moving body must not report its contacts twice.
        var cart = new SceneObject("cart").Add<DynamicBody>();
        walker.Obj.Parent = cart.Obj;
        // 60 moves of 0.1 make 6 along x. Along z the wall's face at 2 - 0.5 = 1.5 stops the
        // body's middle one radius earlier, at 1.2.
        for (var i = 0; i < 60; i++)
        {
            walker.Move(new(0.1f, 0, 0.1f));
            Loop.Step(0.02);
        }
        Assert.Equal(6, walker.Obj.Position.X, 0.1f);
        Assert.Equal(1.2f, walker.Obj.Position.Z, 0.01f);
        Assert.True(walker.IsOnFloor);
        Assert.Equal(["in walker", "out walker"], bell.Rings);
        Assert.Empty(Errors);
    }
}
