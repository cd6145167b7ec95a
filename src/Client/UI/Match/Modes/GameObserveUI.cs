/*
 * Lets an observer watch the participants, limited to those of MeManager.Faction unless
 * myCanSeeEnermy is set, and offers the current view through Instance.
 */
using Common;
using Engine;

namespace Client;

/// <summary>The view of an observer, who doesn't take part in the match.</summary>
public sealed class GameObserveUI : ObserveUI
{
    public Button myExitBtn;

    public static GameObserveUI? Instance { get; private set; }

    protected override List<CharacterEntity> Candidates =>
        [.. MeManager.MainGame!.GetEntities<CharacterEntity>()
            .Where(static character => character.IsParticipant)
            .Where(character => myCanSeeEnermy || character.Faction == MeManager.Faction)];

    protected override void WhenCreated()
    {
        base.WhenCreated();
        Instance = this;
        myExitBtn.Clicked += LobbyManager.Instance.ExitObserveGame;
    }

    protected override void WhenDestroyed()
    {
        // A newer view may have replaced Instance already, so only the view that still holds it
        // clears it.
        if (Instance == this) Instance = null;
    }

    public void Init(int characterId)
    {
        myObserveId = characterId;
        StartObserve(characterId);
    }
}
