using System.Numerics;
using Engine;

namespace Client;

/// <summary>A wagon that follows a train on its track.</summary>
public sealed class Wagon : Component
{
    float trackTimeOffset;

    public PatrolSkillObject myTrain;

    /// <summary>The distance from the train, in cells.</summary>
    public float myDistance = 1;

    protected override void WhenStarted()
    {
        if (myTrain.myPatrolEntity is not { } entity) return;
        // The train's speed is measured over this part of the track.
        const float SampleSeconds = 0.05f;
        trackTimeOffset = myDistance * SampleSeconds
            / MathF.Max(Vector3.Distance(entity.SampleTrack(0).Pos, entity.SampleTrack(SampleSeconds).Pos), 0.001f);
    }

    protected override void LateFrame()
    {
        if (myTrain.myPatrolEntity is { } entity) (Obj.Position, Obj.Rotation) = entity.SampleTrack(myTrain.TrackTime - trackTimeOffset);
    }
}
