using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Fires when an object comes within range of a target or, with <c>myOut</c>, when it leaves that range again.</summary>
public sealed class MoveInOutTargetEvent : GuideEventBase
{
    /// <summary>The path of the moving object; empty for the player's character.</summary>
    public string mySourcePath = "";
    public string myTargetPath = "";
    public SceneObject? myTarget;
    public float myTargetRange;
    public bool myOut;

    /// <summary>Whether to log an error if the object stops before the event has fired. Meant for tutorial authors.</summary>
    public bool myCheckFire;

    protected override void StartImpl() => Run(Watch());

    IEnumerator Watch()
    {
        var source = GuideManager.Find(mySourcePath) ?? MeManager.MainCharacter?.Obj;
        var target = myTarget ?? GuideManager.Find(myTargetPath);
        if (!source.IsAlive() || !target.IsAlive()) yield break;
        var initialPosition = source.Position;
        var previousPosition = initialPosition;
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
            else if (myCheckFire && from != initialPosition && from == previousPosition) LogStop(source, from, to, distance);
            previousPosition = from;
            yield return null;
        }
    }

    void LogStop(SceneObject source, Vector3 from, Vector3 to, float distance) => LogUtils.Error(
        $"MoveInOutTargetEvent --- source move end but not fire source:{source.Name}, "
        + $"sourcePos:{from}, targetPos:{to}, dist:{distance}, range:{myTargetRange}");
}
