/*
 * Shows the name of one voice message and, when clicked, passes its type to the subscribers of
 * OnItemClick, which decide what happens next.
 */
using Common;
using Engine;

namespace Client;

public sealed class VoiceMsgItem : Component
{
    public Button myBtn;
    public Text myText;

    /// <summary>The separator to the next message.</summary>
    public SceneObject? SplitLine;

    public event Action<VoiceMsgType>? OnItemClick;

    public void Init(VoiceMsgType type, bool split)
    {
        ShowName(type);
        // The text is stored already translated, so it must be set again.
        this.WhenLanguageChanges(() => ShowName(type));
        SplitLine?.Active = split;
        myBtn.Clicked += () => OnItemClick?.Invoke(type);
    }

    void ShowName(VoiceMsgType type) => myText.Content = LanguageManager.Instance.GetEnumName(type);
}
