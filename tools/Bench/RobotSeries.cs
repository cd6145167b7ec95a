using System.Globalization;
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

    /// <summary>
    /// What each weapon was worth, also as a multiple of the middle one. What is thrown at once, like a bomb, is hardly ever held: for that only the
    /// knock-outs for each time it was taken tell anything.
    /// </summary>
    public static IEnumerable<Figure> Weapons(string name, List<Played> matches)
    {
        var weapons = (from weapon in matches.SelectMany(match => match.Weapons)
                       group weapon.Value by weapon.Key into uses
                       orderby uses.Key
                       select (Class: uses.Key, Minutes: uses.Sum(use => use.Seconds) / 60.0, Taken: uses.Sum(use => use.Taken), KnockOuts: (double)uses.Sum(use => use.KnockOuts))).ToList();
        var real = weapons.FindAll(weapon => weapon is { Minutes: > 0, Taken: > 0 });
        var (perMinute, perTaking) = (Middle(weapon => weapon.KnockOuts / weapon.Minutes), Middle(weapon => weapon.KnockOuts / weapon.Taken));
        foreach (var (weapon, minutes, taken, knockOuts) in weapons)
        {
            var weaponName = $"{name}.{(weapon == 0 ? "bare" : weapon)}";
            yield return new($"{weaponName}.held", minutes / matches.Count, "min a match");
            if (minutes > 0) yield return new($"{weaponName}.knock_outs", knockOuts / minutes, "a minute held" + Times(knockOuts / minutes / perMinute));
            if (taken > 0) yield return new($"{weaponName}.knock_outs_each", knockOuts / taken, "each time it was taken" + Times(knockOuts / taken / perTaking));
        }

        double Middle(Func<(int, double Minutes, int Taken, double KnockOuts), double> worth) => real.Count == 0 ? 0 : real.Select(worth).Order().ElementAt(real.Count / 2);
        static string Times(double times) => string.Create(CultureInfo.InvariantCulture, $", {times:0.##} times the middle weapon");
    }
}
