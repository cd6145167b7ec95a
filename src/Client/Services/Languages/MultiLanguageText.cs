using Engine;

namespace Client;

/// <summary>Shows the text of a key.</summary>
public sealed class MultiLanguageText : MultiLanguageUI
{
    [TextKey] public string myKey = "";

    Text? myCacheText;
    object[] values = [];

    /// <summary>Raised after each change, for those who lay something out around the text.</summary>
    public event Action? OnTextRefresh;

    /// <summary>Shows another text, from now on in each language.</summary>
    /// <param name="values">What stands for {0}, {1} and so on.</param>
    public void Show([TextKey] string key, params object[] values)
    {
        (myKey, this.values) = (key, values);
        Refresh();
    }

    /// <summary>Already in the frame that it comes in, or rows that are built anew would blink.</summary>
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
