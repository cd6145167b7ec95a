using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Makes an object fly across the whole map. When it passes over the character that the effect is for, another effect starts.
/// </summary>
public sealed class CrossMapTrigger : BaseTrigger
{
    SceneObject? myObject;
    Vector3 startPos, direction;
    float speed, crossTime, timeElapsed;
    bool hasCrossed;

    public SceneObject? myMiniMapPointPrefeb;
    public SceneObject myObjPrefab;
    public SceneObject? CrossTrigger;

    /// <summary>The range of the random angle by which the path may miss the centre of the map, in degrees.</summary>
    public float RandomTrackDir;

    /// <summary>Seconds to fly half of the map's diagonal.</summary>
    public float FlyTime = 5;

    protected override void WhenStarted()
    {
        if (MeManager.MainGame?.Info is not { } game)
        {
            EndAndDestroy();
            return;
        }
        var crossPoint = mySource.Position with { Y = game.GroundHeight };
        var halfDiagonal = Utils.Magnitude2D(game.SceneMax - game.SceneMin) / 2;
        speed = halfDiagonal / FlyTime;
        var toMiddle = ((game.SceneMin + game.SceneMax) / 2) with { Y = game.GroundHeight } - crossPoint;
        toMiddle = Space.Rotate(Space.Rotation(0, RandomUtils.Range(-RandomTrackDir / 2, RandomTrackDir / 2), 0), toMiddle);
        direction = Space.NormalizeOrZero(toMiddle) * (RandomUtils.Range(0, 2) == 0 ? 1 : -1);
        // At the exact centre of the map there is no direction to the centre, so any will do.
        if (direction == Vector3.Zero) direction = Space.Right;
        startPos = crossPoint - direction * halfDiagonal + toMiddle;
        crossTime = Vector3.Distance(crossPoint, startPos) / speed;
        myObject = myObjPrefab.Copy(
            prepare: copy => (copy.Position, copy.Rotation) = (startPos, Space.RotationBetween(Space.Right, direction)));
        myObject.Active = true;
        if (myMiniMapPointPrefeb != null) GlobalMiniMapManager.Instance?.AddPoint(myMiniMapPointPrefeb, myObject);
    }

    protected override void EachFrame()
    {
        if (!myObject.IsAlive()) return;
        timeElapsed += DeltaTime;
        if (!hasCrossed && timeElapsed > crossTime)
        {
            hasCrossed = true;
            TriggerManager.ExecuteTrigger(CrossTrigger, mySource, myTarget, myParentObject, myParam, this);
        }
        myObject.Position = startPos + direction * speed * timeElapsed;
    }

    public void OnTriggerEnd()
    {
        if (myObject == null) return;
        GlobalMiniMapManager.Instance?.RemovePoint(myObject);
        myObject.Destroy();
    }
}

/// <summary>Rotates the effect around its own axes.</summary>
public sealed class RotationTrigger : BaseTrigger
{
    /// <summary>In degrees per second.</summary>
    public Vector3 myRotationSpeed;

    protected override void WhenStarted()
    {
        if (!mySource.IsAlive()) EndAndDestroy();
    }

    protected override void EachFrame() => Obj.LocalRotation *= Space.Rotation(myRotationSpeed * DeltaTime);
}

public sealed class ScaleTrigger : BaseTrigger
{
    public Vector3 myScale = Vector3.One;

    protected override void WhenStarted() => Obj.LocalScale = myScale;
}

public enum DirectionMode { AttackerLink, Attacker }

/// <summary>
/// Ends immediately, because an action already moves characters that are knocked back. Kept for effects that refer to it.
/// </summary>
public sealed class KnockbackTrigger : BaseTrigger
{
    public bool myUsePowerDir = true;
    public float myDist, mySpeed;
    public DirectionMode myDirectionMode;

    protected override void WhenStarted() => EndAndDestroy();
}
