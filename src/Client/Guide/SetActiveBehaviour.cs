using Engine;

namespace Client;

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
