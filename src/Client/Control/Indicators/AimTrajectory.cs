using Base;
using Engine;

namespace Client;

/// <summary>Shows the path of a throw or leap as an arc: a row of balls that grow towards the end.</summary>
public sealed class AimTrajectory : Component
{
    const int MaxBalls = 200;
    const float BallSpacing = 0.5f, MinBallSize = 0.25f, MaxBallSize = 0.62f, GroundClearance = 0.25f;

    readonly List<SceneObject> balls = [];

    /// <summary>The indicator whose shape has the length of the path.</summary>
    public SkillIndicate mySkillIndicate;

    /// <summary>Whether the path leads to the point that the player aims at, instead of straight ahead.</summary>
    public bool myFollowsAim;

    /// <summary>Template of the balls.</summary>
    public SceneObject myBall;

    protected override void LateFrame()
    {
        if (!myFollowsAim) ShowPath(mySkillIndicate.myRoot.LocalScale.Z);
        else if (MeManager.MainCharacter != null && MyControlManager.Instance is { } control)
        {
            var offset = control.GetAimPos() - Obj.Position;
            Obj.Rotation = Space.LookAlong(offset);
            ShowPath(offset.Length() / Obj.WorldScale.Z);
        }
    }

    void ShowPath(float length)
    {
        var count = Math.Clamp((int)MathF.Ceiling(length / BallSpacing) - 1, 0, MaxBalls);
        var height = MathF.Min(1.1f, length * 0.2f);
        while (balls.Count < count) balls.Add(myBall.Copy(Obj));
        for (var i = 0; i < balls.Count; i++)
        {
            var ball = balls[i];
            ball.Active = i < count;
            if (i >= count) continue;
            var progress = (i + 1) * BallSpacing / length;
            ball.LocalPosition = new(0, 4 * height * progress * (1 - progress) + GroundClearance, progress * length);
            ball.LocalScale = new(float.Lerp(MinBallSize, MaxBallSize, progress));
        }
    }
}
