using Engine;

namespace Client;

/// <summary>Tells something. Whoever opened it can hear when it closes.</summary>
public sealed class MessageDialog : Component
{
    public Text myText;

    public Action? OnCloseHandler { get; set; }

    public static void Popup(string text, Action? onClose = null)
    {
        if (WindowManager.Instance?.Popup(WindowName.MESSAGE_DIALOG)?.Get<MessageDialog>() is not { } dialog) return;
        dialog.Init(text);
        // Whoever waits for an earlier message that is still open must hear of its end too.
        dialog.OnCloseHandler += onClose;
    }

    public void Init(string text) => myText.Content = text;

    public void OnClose()
    {
        var handler = OnCloseHandler;
        OnCloseHandler = null;
        handler?.Invoke();
    }
}
