/*
 * Listens for debug tag events and passes each message to the panel of its character, which is
 * created on the first message. Init must run before any event can be shown.
 */
using Engine;

namespace Client;

/// <summary>Debug messages from the server, shown above each character with one line per tag.</summary>
public sealed class DebugTagManager : GameUIBase
{
    readonly Dictionary<SceneObject, DebugTagPanel> myPanelDict = [];

    public SceneObject mySlot;

    /// <summary>Template with a <see cref="DebugTagPanel"/>.</summary>
    public SceneObject myTagPanelPrefab;

    public override void Init() => this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnDebugTag), Show);

    void Show(SceneObject go, string tag, string msg) => GetOrAddPanel(go).AddItem(tag, msg);

    DebugTagPanel GetOrAddPanel(SceneObject go)
    {
        if (myPanelDict.TryGetValue(go, out var panel)) return panel;
        // The panel is stored at once, so later messages for the same object reuse it.
        panel = myPanelDict[go] = UIUtils.Instantiate(myTagPanelPrefab, mySlot).Get<DebugTagPanel>()!;
        panel.Init(go);
        return panel;
    }
}

public sealed class DebugTagItem : Component
{
    public Text myTagText, myMsgText;

    /// <summary>
    /// Called again for an existing line when its tag gets a new message.
    /// </summary>
    public void Init(string tag, string msg) => (myTagText.Content, myMsgText.Content) = (tag, msg);
}
