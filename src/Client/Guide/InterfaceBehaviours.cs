namespace Client;

public sealed class DestroyBtnMessageBehaviour : GuideBehaviourBase
{
    public string myPath = "";

    protected override void DoBehaviourImpl() => GuideManager.Find<AttachBtnMessageUI>(myPath)?.DestroyUI();
}

/// <summary>Highlights a UI element by darkening everything around it, or ends the highlight.</summary>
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
