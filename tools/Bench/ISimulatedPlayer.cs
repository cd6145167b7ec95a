namespace Bench;

/// <summary>Plays in place of a person, among robots.</summary>
interface ISimulatedPlayer
{
    /// <summary>Called after each step of the match.</summary>
    void Step();
}
