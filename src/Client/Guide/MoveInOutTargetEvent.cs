using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Somebody comes to a place, or leaves it after he has been there.</summary>
public sealed class MoveInOutTargetEvent : GuideEventBase
{
    /// <summary>Nothing for the own character.</summary>
    public string mySourcePath = "";
    public string myTargetPath = "";
    public SceneObject? myTarget;
    public float myTargetRange;
    public bool myOut;

    /// <summary>Whether the log tells of somebody who stops on his way. For those who make lessons.</summary>
    public bool myCheckFire;

    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        var source = GuideManager.Find(mySourcePath) ?? MeManager.MainCharacter?.Obj;
        var target = myTarget ?? GuideManager.Find(myTargetPath);
        if (!source.IsAlive() || !target.IsAlive()) yield break;
        var first = source.Position;
        var before = first;
        var wasNear = false;
        while (source.IsAlive() && target.IsAlive())
        {
            var (from, to) = (source.Position, target.Position with { Y = source.Position.Y });
            var distance = Vector3.Distance(from, to);
            var isNear = distance < myTargetRange;
            if (isNear != wasNear)
            {
                wasNear = isNear;
                if (isNear != myOut)
                {
                    Fire();
                    yield break;
                }
            }
            else if (myCheckFire && from != first && from == before) LogStop(source, from, to, distance);
            before = from;
            yield return null;
        }
    }

    void LogStop(SceneObject source, Vector3 from, Vector3 to, float distance) => LogUtils.Error(
        $"MoveInOutTargetEvent --- source move end but not fire source:{source.Name}, "
        + $"sourcePos:{from}, targetPos:{to}, dist:{distance}, range:{myTargetRange}");
}
