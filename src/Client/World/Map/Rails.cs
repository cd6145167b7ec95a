using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// Builds the rails from the track of a train, so that the two always match. The rails are removed together with the train.
/// </summary>
public sealed class Rails : Component
{
    /// <summary>The length of each piece of the rails.</summary>
    const float PieceLength = 0.25f;

    SceneObject? railsObject;

    public PatrolSkillObject myTrain;
    public ModelData mySleeper;

    protected override void WhenStarted()
    {
        // A train without an entity, for example in a preview, has no track.
        if (myTrain.myPatrolEntity is not { } train) return;
        if (AnimationManager.Instance.GetAnimationData(train.PatrolSkillInfo.AnimationTrackName) is not { } track) return;
        var joiner = new MeshJoiner();
        var positions = track.PosList;
        var distance = PieceLength / 2;
        for (var i = 1; i < positions.Length; i++)
        {
            var step = Vector3.Distance(positions[i - 1], positions[i]);
            distance += step;
            if (distance < PieceLength) continue;
            distance -= PieceLength;
            var position = Vector3.Lerp(positions[i], positions[i - 1], distance / step);
            var rotation = Quaternion.Slerp(track.RotationList[i], track.RotationList[i - 1], distance / step);
            joiner.Add(mySleeper, Matrix4x4.CreateFromQuaternion(rotation) * Matrix4x4.CreateTranslation(position));
        }
        if (joiner.Build("rails") is not { } mesh) return;
        railsObject = new SceneObject("Rails");
        var renderer = railsObject.Add<MeshRenderer>();
        (renderer.Mesh, renderer.SharedMaterials) = (mesh, [Resources.Find<Material>("Floor")!]);
        renderer.CastsShadow = false;
    }

    protected override void WhenDestroyed() => railsObject?.Destroy();
}
