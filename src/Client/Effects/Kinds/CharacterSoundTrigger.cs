using Common;

namespace Client;

/// <summary>Plays one of the character's voice sounds.</summary>
public sealed class CharacterSoundTrigger : BaseTrigger
{
    public CharacterSoundType mySoundType;

    /// <summary>Index of the sound; negative for a random one.</summary>
    public int mySoundIndex = -1;

    /// <summary>Probability, from 0 to 1.</summary>
    public float myPrecent = 1;

    /// <summary>Plays the sound even if one of its type was played just before.</summary>
    public bool myForce;

    protected override void WhenStarted()
    {
        var voice = mySourceCharacter?.mySoundAgent;
        if (voice != null && RandomUtils.Range(0f, 1f) <= myPrecent) voice.PlaySound(mySoundType, mySoundIndex, myForce);
        EndAndDestroy();
    }
}
