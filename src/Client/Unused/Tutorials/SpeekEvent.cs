using Engine;

namespace Client;

/// <summary>Makes a character say something, and fires when the speech bubble is gone.</summary>
public sealed class SpeekEvent : GuideEventBase
{
    public string myPath = "";
    [TextKey] public string myMsg = "";
    public Sprite? myEmoji;

    /// <summary>
    /// In seconds. The player can dismiss the bubble after <see cref="mySkipTime"/>. It disappears after <see cref="myDisappearTime"/>.
    /// </summary>
    public float mySkipTime = 0.5f, myDisappearTime = 3;

    protected override void StartImpl()
    {
        if (GuideManager.Find(myPath) is { } speaker)
            MyEventManager.FireSpeekEmoji(speaker, myEmoji, LanguageManager.Instance.GetText(myMsg), mySkipTime, myDisappearTime, Fire);
    }
}
