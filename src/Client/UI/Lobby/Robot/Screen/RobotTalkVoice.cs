using Engine;

namespace Client;

/// <summary>Voice of the robot for the line that is being written: short babbling sounds, with movements of its mouth and hands.</summary>
public sealed class RobotTalkVoice : Component
{
    const float MinSoundIntervalSeconds = 0.11f;

    public RobotTalkText myTalk;
    public SoundClip? mySound;
    public float myVolume = 0.8f;

    public string myTalkAnim = "", myQuietAnim = "";
    public int myAnimLayer;

    bool isSpeaking, isMouthOpen;
    int lastTalkIndex;
    double nextSoundTime;

    protected override void LateFrame()
    {
        if (isSpeaking != myTalk.IsTyping) SetSpeaking(!isSpeaking);
        if (!isSpeaking || Time.Seconds < nextSoundTime || (int)myTalk.myTalkIndex == lastTalkIndex) return;
        lastTalkIndex = (int)myTalk.myTalkIndex;
        var isSpoken = lastTalkIndex > 0 && lastTalkIndex <= myTalk.myContent.Length
            && char.IsLetterOrDigit(myTalk.myContent[lastTalkIndex - 1]);
        SetMouthOpen(isSpoken && !isMouthOpen);
        if (!isSpoken) return;
        nextSoundTime = Time.Seconds + MinSoundIntervalSeconds;
        RobotSound.Instance?.Play(mySound, myVolume);
    }

    protected override void WhenDisabled()
    {
        if (isSpeaking) SetSpeaking(false);
    }

    void SetSpeaking(bool on)
    {
        isSpeaking = on;
        RobotAnimator.Instance?.PlayAnimation(on ? myTalkAnim : myQuietAnim, myAnimLayer);
        if (!on) SetMouthOpen(false);
    }

    void SetMouthOpen(bool isOpen)
    {
        isMouthOpen = isOpen;
        RobotEmoji.Instance?.ShowEmoji(isOpen ? RobotEmoji.EMOJI_TALK : RobotEmoji.EMOJI_NORMAL, false);
    }
}
