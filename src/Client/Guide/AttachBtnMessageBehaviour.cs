using Engine;

namespace Client;

/// <summary>Shows a tip at a button. If that button already has the tip, only its text changes.</summary>
public sealed class AttachBtnMessageBehaviour : GuideBehaviourBase
{
    public string myPath = "";
    public SceneObject myPrefab;
    [TextKey] public string myMsg = "";

    /// <summary>In seconds; 0 keeps the tip until it is removed.</summary>
    public float myDisappearTime;

    protected override void DoBehaviourImpl()
    {
        var tip = GuideManager.Find($"{myPath}/{myPrefab.Name}(Clone)") ?? myPrefab.Copy(GuideManager.Find(myPath));
        if (tip.Get<AttachBtnMessageUI>() is not { } message) return;
        // As the first child, the tip is drawn behind the rest of the button and can't cover its key label.
        tip.SiblingIndex = 0;
        message.myDelayDestroyTime = myDisappearTime;
        message.Init(LanguageManager.Instance.GetText(myMsg));
    }
}
