using Engine;

namespace Client;

/// <summary>Makes a character say something, and fires when the speech bubble is gone.</summary>
public sealed class SpeekEvent : GuideEventBase
{
    public string myPath = "";
    [TextKey] public string myMsg = "";
    public Sprite? myEmoji;

    /// <summary>Seconds until the player can dismiss the bubble, and until it disappears on its own.</summary>
    public float mySkipTime = 0.5f, myDisappearTime = 3;

    protected override void StartImpl()
    {
        if (GuideManager.Find(myPath) is { } speaker)
            MyEventManager.FireSpeekEmoji(speaker, myEmoji, LanguageManager.Instance.GetText(myMsg), mySkipTime, myDisappearTime, Fire);
    }
}
