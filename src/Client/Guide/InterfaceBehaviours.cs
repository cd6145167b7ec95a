using Engine;

namespace Client;

/// <summary>Shows a tip at a button. Told again, the tip there says something else.</summary>
public sealed class AttachBtnMessageBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public SceneObject myPrefab;
    [TextKey] public string myMsg = "";

    /// <summary>Seconds; 0 until it is taken away.</summary>
    public float myDisappearTime;

    protected override void DoBehaviourImpl()
    {
        var tip = GuideManager.Find($"{myPath}/{myPrefab.Name}(Clone)") ?? myPrefab.Copy(GuideManager.Find(myPath));
        if (tip.Get<AttachBtnMessageUI>() is not { } message) return;
        // Nothing of the button is covered, least of all its key.
        tip.SiblingIndex = 0;
        message.myDelayDestroyTime = myDisappearTime;
        message.Init(LanguageManager.Instance.GetText(myMsg));
    }
}

public sealed class DestroyBtnMessageBehaviour : GuideBehaviourBase
{
    public string myPath = "";

    protected override void DoBehaviourImpl() => GuideManager.Find<AttachBtnMessageUI>(myPath)?.DestroyUI();
}

/// <summary>Lifts an element out of its surroundings, or puts it back.</summary>
public sealed class FocusUIBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public bool myFocus;

    protected override void DoBehaviourImpl()
    {
        if (GuideManager.Find(myPath) is not { } element) return;
        if (myFocus) GlobalUIManager.Instance?.FocusUI(element);
        else GlobalUIManager.Instance?.UnfocusUI(element);
    }
}
