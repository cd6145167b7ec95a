/*
 * Runs effects in the engine's loop and checks their particle counts and world bounds instead of
 * pixels. Time passes only through Loop.Run, Loop.Step or Advance, so the expected values follow
 * from rates, speeds and lives. Some ranges leave room for randomness and for the length of a
 * step.
 */
using System.Numerics;
using Engine;

namespace EngineTests.Drawing;

/// <summary>Particles, trails and sprites, which also work without a window.</summary>
public class ParticleTests : EngineTest
{
    [Fact]
    public void A_burst_flies_apart_and_is_gone_after_its_life()
    {
        Write("Puff", """
            <Object>
              <Particles burst="7" life="0.35 0.55" speed="1.2 2" spread="360 10"
                         size="0.12 0.2" sizeOverLife="0.4 1 0" colour="#FFF6E4"/>
            </Object>
            """);
        var particles = Templates.Copy("Puff")!.Get<Particles>()!;
        // 0.3 seconds is less than the shortest life of 0.35, so all seven still exist. After 0.6
        // seconds even the longest life of 0.55 is over.
        Loop.Run(0.3);
        Assert.Equal(7, particles.Count);
        Assert.InRange(particles.WorldBounds.Size.X, 0.5f, 2);
        Loop.Run(0.3);
        Assert.Equal(0, particles.Count);
        Assert.Empty(Errors);
    }

    [Fact]
    public void Particles_can_be_advanced_manually_and_switched_off()
    {
        var particles = new SceneObject("Smoke").Add<Particles>();
        particles.Rate = 20;
        particles.Life = 10;
        particles.Speed = 0;
        particles.Restart();
        particles.Advance(1);
        Assert.InRange(particles.Count, 19, 20);
        // After a manual Advance, the loop no longer moves the particles on, or else about 20 more
        // would appear. Play hands them back to the loop.
        Loop.Run(1);
        Assert.InRange(particles.Count, 19, 20);
        particles.Play();
        particles.Emits = false;
        Loop.Run(1);
        Assert.InRange(particles.Count, 19, 20);
        // Particles born from now on live 10 * 0.01 = 0.1 seconds, so at 20 per second only about
        // two exist at once. The older ones keep their long life: the count neither drops nor
        // climbs to 40.
        particles.LifeFactor = 0.01f;
        particles.Emits = true;
        Loop.Run(1);
        Assert.InRange(particles.Count, 19, 26);
    }

    [Fact]
    public void The_particles_of_a_larger_object_fly_farther()
    {
        Assert.Equal(GetReach(1) * 3, GetReach(3), 0.01f);

        static float GetReach(float scale)
        {
            var holder = new SceneObject("Holder") { LocalScale = new(scale) };
            var particles = new SceneObject("Puff", holder).Add<Particles>();
            particles.Burst = 1;
            particles.Life = 5;
            particles.Speed = 1;
            // Without a size, the bounds end exactly where the particle is, so the reach is the
            // distance flown.
            particles.Size = 0;
            particles.Restart();
            particles.Advance(1);
            return particles.WorldBounds.Max.Z;
        }
    }

    [Fact]
    public void A_trail_follows_its_object_and_fades()
    {
        new SceneObject("Camera") { LocalPosition = new(0, 0, -10) }.Add<Camera>();
        var trail = new SceneObject("Blade").Add<Trail>();
        trail.Seconds = 0.2f;
        Move();
        // The path is 10 * 0.1 = 1 long, and the bounds have a size of 1 even without a path, as
        // the check after fading shows. Together that is nearly 2.
        Assert.InRange(trail.WorldBounds.Size.X, 1.7f, 2.1f);
        trail.FadeOut(0.1f);
        // Moving takes 0.2 seconds, longer than the fade of 0.1, so the trail has stopped emitting
        // by the end.
        Move();
        Assert.False(trail.Emits);
        Loop.Run(0.3);
        Assert.Equal(1, trail.WorldBounds.Size.X, 0.01f);
        trail.Activate();
        Move();
        Assert.True(trail.WorldBounds.Size.X > 1.7f);

        void Move()
        {
            for (var i = 0; i < 10; i++)
            {
                trail.Obj.LocalPosition += new Vector3(0.1f, 0, 0);
                Loop.Step(0.02);
            }
        }
    }

    [Fact]
    public void A_sprite_has_the_size_of_its_pixels_unless_another_size_is_set()
    {
        var renderer = new SceneObject("Sign").Add<SpriteRenderer>();
        renderer.Sprite = new Sprite(new Texture(200, 100), null, 2);
        Assert.Equal(new Vector3(2, 1, 0), renderer.WorldBounds.Size);
        // 200 pixels gave 2 units before; a size that is set replaces this, even if it distorts
        // the image.
        renderer.Size = new(4, 4);
        Assert.Equal(new Vector3(4, 4, 0), renderer.WorldBounds.Size);
    }
}
