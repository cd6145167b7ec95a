using Engine;

namespace Client;

/// <summary>Shows the text of a key in the player's language.</summary>
public sealed class MultiLanguageText : MultiLanguageUI
{
    [TextKey] public string myKey = "";

    Text? myCacheText;
    object[] values = [];

    /// <summary>Raised after each change, so that the layout around the text can be updated.</summary>
    public event Action? OnTextRefresh;

    /// <summary>Changes the key and shows its text.</summary>
    /// <param name="values">Values for the placeholders {0}, {1} ... of the text.</param>
    public void Show([TextKey] string key, params object[] values)
    {
        (myKey, this.values) = (key, values);
        Refresh();
    }

    /// <summary>Shows the text in the first frame, because rebuilt rows would flicker otherwise.</summary>
    protected override void Init() => Refresh();

    protected override void WhenStarted() => Refresh();

    protected override void Refresh()
    {
        myCacheText ??= Obj.Get<Text>();
        if (myCacheText != null)
        {
            var text = LanguageManager.Instance.GetText(myKey);
            myCacheText.Content = values.Length == 0 ? text : string.Format(text, values);
        }
        OnTextRefresh?.Invoke();
    }
}
