using System.Numerics;
using Base;

namespace Common;

/// <summary>A mode in which the last survivors win. A safe zone shrinks in stages.</summary>
public class GameVudur : Game
{
    /// <summary>How far inside a safe zone a toy has to be in order not to be reached by the fog soon.</summary>
    public const float FogMargin = 1.5f;

    /// <summary>Index of the current stage.</summary>
    public int Step;
    public long StepStartTime;
    /// <summary>Centre of the safe zone at the start and at the end of the stage.</summary>
    public Vector3 PreCenter, Center;

    public GameInfoVudur InfoVudur => (GameInfoVudur)Info;

    /// <summary>Starts a new stage, in which the safe zone moves to a new centre.</summary>
    public void SetStep(int step, long time, Vector3 center)
    {
        (Step, StepStartTime) = (step, time);
        (PreCenter, Center) = (Center, center);
    }

    /// <summary>
    /// Returns the current safe zone, and the progress of the stage: 1 when the zone has its final size, more afterwards.
    /// </summary>
    public (float Radius, Vector3 Center, float Progress) GetSafeZone()
    {
        var info = InfoVudur;
        var elapsed = TimeManager.Instance.CalcTimeElapsed(StepStartTime);
        var startRadius = Step == 0 ? info.PosionInitialRaidus : info.PosionRadius[Step - 1];
        var progress = MathF.Max(0, (elapsed - info.PosionDelay[Step]) / info.PosionDuration[Step]);
        var fraction = MathF.Min(progress, 1);
        return (float.Lerp(startRadius, info.PosionRadius[Step], fraction), Vector3.Lerp(PreCenter, Center, fraction), progress);
    }

    /// <summary>
    /// Whether a position is in the fog or soon will be: near the edge of the current safe zone or, as soon as the fog moves, anywhere
    /// outside the next one.
    /// </summary>
    public bool IsThreatenedByFog(Vector3 pos)
    {
        if (Space.IsInCircle(pos, Center, MathF.Max(1, InfoVudur.PosionRadius[Step] - FogMargin))) return false;
        var (radius, centre, progress) = GetSafeZone();
        return progress > 0 || !Space.IsInCircle(pos, centre, radius - FogMargin);
    }

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Byte(ref Step);
        w.Int64(ref StepStartTime);
        w.Vec3(ref PreCenter);
        w.Vec3(ref Center);
    }
}
