/*
 * Follows a monster and runs its tweener for a limited time after a hit.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The point of a monster, which blinks for a while after each hit.</summary>
public sealed class MiniMapMonsterPoint : MiniMapCharacterPoint
{
    public UGUITweener myTweener;
    public float myBlinkTime = 2;

    public void Init(CharacterEntity character)
    {
        Character = character;
        if (character.MyCharacter is { } toy) this.Listen(toy, nameof(toy.OnDamage), Character_MyCharacter_OnDamage);
    }

    void Character_MyCharacter_OnDamage(IBattleObject hit, IBattleObject? source, int hp)
    {
        // Cancels the pending stop of an earlier hit: with 2 seconds, hits at 0 and 1.5 blink
        // until 3.5.
        this.StopRoutines();
        myTweener.Enabled = true;
        this.After(myBlinkTime, () => myTweener.Enabled = false);
    }

    /// <summary>
    /// A point hidden while blinking reappears still.
    /// </summary>
    protected override void WhenDisabled() => myTweener.Enabled = false;
}
