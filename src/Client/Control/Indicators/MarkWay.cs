using Engine;

namespace Client;

/// <summary>The way to a place on the floor: balls in a bow, which grow towards its end.</summary>
public sealed class MarkWay : Component
{
    const int Most = 200;
    const float Gap = 0.5f, Smallest = 0.25f, Largest = 0.62f, Ground = 0.25f;

    readonly List<SceneObject> balls = [];

    /// <summary>What the balls are copies of.</summary>
    public SceneObject myBall;

    /// <param name="length">In cells.</param>
    public void Lay(float length)
    {
        var count = Math.Clamp((int)MathF.Ceiling(length / Gap) - 1, 0, Most);
        var height = MathF.Min(1.1f, length * 0.2f);
        while (balls.Count < count) balls.Add(myBall.Copy(Obj));
        for (var i = 0; i < balls.Count; i++)
        {
            var ball = balls[i];
            ball.Active = i < count;
            if (i >= count) continue;
            var share = (i + 1) * Gap / length;
            ball.LocalPosition = new(0, 4 * height * share * (1 - share) + Ground, share * length);
            ball.LocalScale = new(float.Lerp(Smallest, Largest, share));
        }
    }
}
