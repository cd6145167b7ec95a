using Engine;

namespace Client;

/// <summary>Message for the player. The caller can be notified when it closes.</summary>
public sealed class MessageDialog : Component
{
    public Text myText;

    public Action? OnCloseHandler { get; set; }

    /// <param name="window">Name of the message window to open. These windows differ in their buttons.</param>
    public static void Popup(string text, Action? onClose = null, string window = WindowName.MESSAGE_DIALOG)
    {
        var dialog = WindowManager.Open<MessageDialog>(window);
        dialog.Init(text);
        // Keep the existing callback, because an earlier message may still be open and its caller must be notified as well.
        dialog.OnCloseHandler += onClose;
    }

    /// <summary>Shows the message for a text key, in the player's language.</summary>
    public static void PopupTranslated([TextKey] string key) => Popup(LanguageManager.Instance.GetText(key));

    public void Init(string text) => myText.Content = text;

    public void OnClose()
    {
        var handler = OnCloseHandler;
        OnCloseHandler = null;
        handler?.Invoke();
    }
}
