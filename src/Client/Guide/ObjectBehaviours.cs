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

/// <summary>Enables or disables objects together with their keys.</summary>
public abstract class SetActiveBehaviour : GuideBehaviourBase
{
    public List<string> myPaths = [];
    public List<Key> myInterruptKeys = [];
    public bool myActive;

    protected abstract void SetActive(SceneObject obj);

    protected override void DoBehaviourImpl()
    {
        foreach (var path in myPaths)
            if (GuideManager.Find(path) is { } obj) SetActive(obj);
        if (MyControlManager.Instance is not { } control) return;
        foreach (var key in myInterruptKeys)
            if (myActive) control.RemoveInterruptKey(key);
            else control.AddInterrputKey(key);
    }
}

/// <summary>Shows or hides objects.</summary>
public sealed class ActiveObjBehaviour : SetActiveBehaviour
{
    public List<SceneObject> myObjects = [];

    protected override void SetActive(SceneObject obj) => obj.Active = myActive;

    protected override void DoBehaviourImpl()
    {
        foreach (var obj in myObjects)
            if (obj.IsAlive()) SetActive(obj);
        base.DoBehaviourImpl();
    }
}
