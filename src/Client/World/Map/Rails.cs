using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Lays rails wherever the track of a train leads, so that both can't differ. They lie there as long as the train is in the match.
/// </summary>
public sealed class Rails : Component
{
    /// <summary>Each piece is so long.</summary>
    const float Piece = 0.25f;

    SceneObject? laid;

    public PatrolSkillObject myTrain;
    public ModelData mySleeper;

    protected override void WhenStarted()
    {
        // Shown by itself it goes nowhere.
        if (myTrain.myPatrolEntity is not { } train) return;
        if (AnimationManager.Instance.GetAnimationData(train.PatrolSkillInfo.AnimationTrackName) is not { } track) return;
        var joined = new MeshJoiner();
        var places = track.PosList;
        var way = Piece / 2;
        for (var i = 1; i < places.Length; i++)
        {
            var step = Vector3.Distance(places[i - 1], places[i]);
            way += step;
            if (way < Piece) continue;
            way -= Piece;
            var place = Vector3.Lerp(places[i], places[i - 1], way / step);
            var turn = Quaternion.Slerp(track.RotationList[i], track.RotationList[i - 1], way / step);
            joined.Add(mySleeper, Matrix4x4.CreateFromQuaternion(turn) * Matrix4x4.CreateTranslation(place));
        }
        if (joined.Build("rails") is not { } mesh) return;
        laid = new SceneObject("Rails");
        var renderer = laid.Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [Resources.Find<Material>("Floor")!]);
        renderer.CastsShadow = false;
    }

    protected override void WhenDestroyed() => laid?.Destroy();
}

/// <summary>Follows a train on its track.</summary>
public sealed class Wagon : Component
{
    float trackTimeOffset;

    public PatrolSkillObject myTrain;

    /// <summary>How many cells behind.</summary>
    public float myDistance = 1;

    protected override void WhenStarted()
    {
        if (myTrain.myPatrolEntity is not { } entity) return;
        // How many cells it is from one second of the track to the next.
        const float Moment = 0.05f;
        trackTimeOffset = myDistance * Moment / MathF.Max(Vector3.Distance(entity.SampleTrack(0).Pos, entity.SampleTrack(Moment).Pos), 0.001f);
    }

    protected override void LateFrame()
    {
        if (myTrain.myPatrolEntity is { } entity) (Obj.Position, Obj.Rotation) = entity.SampleTrack(myTrain.TrackTime - trackTimeOffset);
    }
}
