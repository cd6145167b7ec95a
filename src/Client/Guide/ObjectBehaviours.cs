using System.Collections;
using Engine;

namespace Client;

/// <summary>Adds a copy of a template to an object, or starts an effect on it.</summary>
public sealed class CreateObjBehaviour : GuideBehaviourBase
{
    SceneObject? myObject;

    public SceneObject myPrefab;
    public string mySourcePath = "";
    public SceneObject? mySourceObj;

    /// <summary>Whether the template is an effect.</summary>
    public bool myIsTrigger;

    /// <summary>Whether to wait until the source object exists.</summary>
    public bool myWaitParent;

    /// <summary>Whether to replace an earlier copy on the same object.</summary>
    public bool myOnlyOne;
    public bool myDestroyObjectWhenDestroy;

    protected override void DoBehaviourImpl()
    {
        if (myWaitParent) Run(AttachWhenFound());
        else Attach(Source);
    }

    SceneObject? Source => mySourceObj.OrNull() ?? GuideManager.Find(mySourcePath);

    IEnumerator AttachWhenFound()
    {
        while (!Source.IsAlive()) yield return null;
        Attach(Source);
    }

    void Attach(SceneObject? source)
    {
        if (myIsTrigger)
        {
            myObject = TriggerManager.ExecuteTrigger(myPrefab, source, null);
            return;
        }
        if (myOnlyOne) source?.Find(myPrefab.Name + "(Clone)")?.Destroy();
        myObject = myPrefab.Copy(source);
    }

    protected override void WhenDestroyed()
    {
        if (!myDestroyObjectWhenDestroy || !myObject.IsAlive()) return;
        if (myIsTrigger) TriggerManager.EndTrigger(myObject);
        else myObject.Destroy();
    }
}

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
