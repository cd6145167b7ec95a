using Engine;

namespace Client;

/// <summary>Lets somebody say something, and comes when he has said it.</summary>
public sealed class SpeekEvent : GuideEventBase
{
    public string myPath = "";
    [TextKey] public string myMsg = "";
    public Sprite? myEmoji;

    /// <summary>Seconds until it can be clicked away, and until it goes by itself.</summary>
    public float mySkipTime = 0.5f, myDisappearTime = 3;

    protected override void StartImpl()
    {
        if (GuideManager.Find(myPath) is { } speaker)
            MyEventManager.FireSpeekEmoji(speaker, myEmoji, LanguageManager.Instance.GetText(myMsg), mySkipTime, myDisappearTime, Fire);
    }
}
