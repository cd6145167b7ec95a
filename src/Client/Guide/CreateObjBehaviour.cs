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
