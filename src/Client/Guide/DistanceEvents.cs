using System.Collections;
using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Somebody comes to a place, or leaves it after he has been there.</summary>
public sealed class MoveInOutTargetEvent : GuideEventBase
{
    const string StandsElsewhere = "MoveInOutTargetEvent --- source move end but not fire source:{0}, sourcePos:{1}, targetPos:{2}, dist:{3}, range:{4}";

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
        var (first, before, touches) = (source.Position, source.Position, false);
        while (source.IsAlive() && target.IsAlive())
        {
            var (from, to) = (source.Position, target.Position with { Y = source.Position.Y });
            var distance = Vector3.Distance(from, to);
            if (distance < myTargetRange != touches)
            {
                touches = !touches;
                if (touches != myOut)
                {
                    Fire();
                    yield break;
                }
            }
            else if (myCheckFire && from != first && from == before) LogUtils.Error(string.Format(StandsElsewhere, source.Name, from, to, distance, myTargetRange));
            before = from;
            yield return null;
        }
    }
}
