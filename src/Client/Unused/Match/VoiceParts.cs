using Common;
using Engine;

namespace Client;

/// <summary>The voice message that a template represents.</summary>
public sealed class VoiceData : Component
{
    public VoiceMsgType myVoiceMsgType;
}

/// <summary>References of a page with voice messages, which other components fill.</summary>
public sealed class VoiceHandler : Component
{
    public EmotionPanel? myPanel;
    public SceneObject? mySoundItemPrefab, mySlot;

    public void Init() { }
}
