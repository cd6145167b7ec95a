using Engine;

namespace Client;

/// <summary>Tells something. Whoever opened it can hear when it closes.</summary>
public sealed class MessageDialog : Component
{
    public Text myText;

    public Action? OnCloseHandler { get; set; }

    /// <param name="window">One of the windows that tell something; they differ in their buttons.</param>
    public static void Popup(string text, Action? onClose = null, string window = WindowName.MESSAGE_DIALOG)
    {
        var dialog = WindowManager.Open<MessageDialog>(window);
        dialog.Init(text);
        // Whoever waits for an earlier message that is still open must hear of its end too.
        dialog.OnCloseHandler += onClose;
    }

    /// <summary>Tells a text of the game.</summary>
    public static void PopupTranslated([TextKey] string key) => Popup(LanguageManager.Instance.GetText(key));

    public void Init(string text) => myText.Content = text;

    public void OnClose()
    {
        var handler = OnCloseHandler;
        OnCloseHandler = null;
        handler?.Invoke();
    }
}
