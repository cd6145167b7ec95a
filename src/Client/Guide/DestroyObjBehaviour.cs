using System.Collections;
using Engine;

namespace Client;

/// <summary>
/// Destroys an object or ends an effect. With both <c>myWaitSource</c> and <c>myLoop</c>, it does so for every object that appears at the
/// path. With <c>myWaitSource</c> alone, it does nothing.
/// </summary>
public sealed class DestroyObjBehaviour : GuideBehaviourBase
{
    SceneObject? myPreSource;

    public string mySourcePath = "";
    public bool myIsTrigger, myWaitSource, myLoop;

    protected override void DoBehaviourImpl()
    {
        if (myWaitSource) Run(Watch());
        else if (GuideManager.Find(mySourcePath) is { } source) End(source);
    }

    IEnumerator Watch()
    {
        while (myLoop)
        {
            if (GuideManager.Find(mySourcePath) is { } source && source != myPreSource)
            {
                myPreSource = source;
                End(source);
            }
            yield return null;
        }
    }

    void End(SceneObject source)
    {
        if (myIsTrigger) TriggerManager.EndTrigger(source);
        else source.Destroy();
    }
}
