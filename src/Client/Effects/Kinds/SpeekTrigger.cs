namespace Client;

/// <summary>Shows a message in a speech bubble.</summary>
public sealed class SpeekTrigger : BaseTrigger
{
    const float Seconds = 2;

    /// <summary>Key of the message in the language tables.</summary>
    [TextKey] public string myContent = "";

    protected override void WhenStarted() => MyEventManager.FireSpeek(mySource, LanguageManager.Instance.GetText(myContent), Seconds);
}
