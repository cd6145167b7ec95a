namespace Client;

/// <summary>Ends an effect after a while, and sends it the message "OnFadeOut" shortly before.</summary>
public sealed class TimeToLiveTrigger : BaseTrigger
{
    float myTimeElapsed;
    bool myFadeout, myEnd;

    /// <summary>In seconds; scaled with the duration of the skill.</summary>
    public float myTime = 1;
    public float myFadeoutTime;

    protected override void EachFrame()
    {
        if (myEnd) return;
        var life = myTime * (Skill?.DurationScale ?? 1);
        myTimeElapsed += DeltaTime;
        if (myTimeElapsed >= life)
        {
            myEnd = true;
            EndAndDestroy();
        }
        else if (myFadeoutTime > 0 && !myFadeout && myTimeElapsed >= life - myFadeoutTime)
        {
            myFadeout = true;
            Obj.Send("OnFadeOut", myFadeoutTime);
        }
    }

    public void OnTriggerEnd() => myEnd = true;
}
