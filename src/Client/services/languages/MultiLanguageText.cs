using Engine;

namespace Client;

/// <summary>Shows the text of a key.</summary>
public sealed class MultiLanguageText : MultiLanguageUI
{
    [TextKey] public string myKey = "";

    Text? myCacheText;

    /// <summary>Raised after each change, for those who lay something out around the text.</summary>
    public event Action? OnTextRefresh;

    protected override void WhenStarted() => Refresh();

    protected override void Refresh()
    {
        myCacheText ??= Obj.Get<Text>();
        if (myCacheText != null) myCacheText.Content = LanguageManager.Instance.GetText(myKey);
        OnTextRefresh?.Invoke();
    }
}
