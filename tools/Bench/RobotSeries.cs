using Base;
using Server;

namespace Bench;

/// <summary>Many matches of robots at once, and what they had in their hands.</summary>
static class RobotSeries
{
    public static List<T> Play<T>(int count, int rank, Func<RobotMatches, T> play)
    {
        var (played, last, threads) = (new T[count], 0, new List<Thread>());
        for (var i = 0; i < Math.Max(1, Environment.ProcessorCount / 2); i++)
            threads.Add(new Thread(() =>
            {
                // A seed for each match: it goes the same way whichever thread plays it.
                while (Interlocked.Increment(ref last) is var seed && seed <= count)
                {
                    using var robots = new RobotMatches(seed, Log.Console, rank);
                    played[seed - 1] = play(robots);
                }
            }));
        threads.ForEach(thread => thread.Start());
        threads.ForEach(thread => thread.Join());
        return [.. played];
    }

    public static IEnumerable<Figure> Weapons(string name, List<Played> matches)
    {
        foreach (var weapon in matches.SelectMany(match => match.Weapons).GroupBy(weapon => weapon.Key, weapon => weapon.Value).OrderBy(group => group.Key))
        {
            var (weaponName, held) = ($"{name}.{(weapon.Key == 0 ? "bare" : weapon.Key)}", weapon.Sum(use => use.Seconds) / 60.0);
            yield return new($"{weaponName}.held", held / matches.Count, "min a match");
            if (held > 0) yield return new($"{weaponName}.knock_outs", weapon.Sum(use => use.KnockOuts) / held, "a minute held");
        }
    }
}
