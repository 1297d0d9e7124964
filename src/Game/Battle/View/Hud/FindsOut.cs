using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A word comes before the moment that it is for, or not at all. So what there is to do stands there as soon as it can be done, and who has done the same before is left alone until they hesitate. Only a riddle is for the player to find out.
/// </summary>
internal sealed class FindsOut
{
    /// <summary>So long one may try.</summary>
    public const float Tries = 5;

    /// <summary>Who has done it so often knows it.</summary>
    private const int Known = 2;

    private readonly Dictionary<string, int> done = [];
    private float from;
    private int times;

    /// <summary>It stands there in words now, and goes on standing.</summary>
    public bool IsTold { get; private set; }

    public void Begin(string words) => (times, from, IsTold) = (done.GetValueOrDefault(words), Time.Seconds, false);

    public void GetOn() => from = Time.Seconds;

    /// <summary>They don't know it after all.</summary>
    public void TryInVain() => times = 0;

    /// <summary>It isn't asked for any more.</summary>
    public void End(string words, bool isMissed) => done[words] = isMissed ? 0 : done.GetValueOrDefault(words) + 1;

    /// <param name="isSore">They have just been hit: first they see that, and then they are told.</param>
    /// <param name="isUrgent">Nobody knows that already.</param>
    public void Look(IDeed deed, bool isSore, bool isUrgent)
    {
        if (isSore)
        {
            times = 0;
            done.Clear();
        }

        if (FightBubble.Standing is { IsUnread: true })
            from += Time.Delta; // what somebody says may be the riddle: nobody solves it for who still reads
        if (!deed.NeedsRed && (!isSore || isUrgent)) // red ground speaks for itself, and who is off it has done what these words ask for
            IsTold |= Time.Seconds >= Math.Max(from, deed.DoneAt) + (times >= Known && !isUrgent ? Tries : deed.Lets);
    }
}
