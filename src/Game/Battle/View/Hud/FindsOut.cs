using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What there is to do is for the player to find out: the picture shows it, and words come only for who gets no further. Or for who has begun the right thing: they see how far they are with it, and with what.
/// </summary>
internal sealed class FindsOut
{
    /// <summary>So long one may try: as a game begins, and as it asks for the next thing, where the thread is lost sooner. Who has tried in vain waits less, who has done the same before longer.</summary>
    public const float Tries = 5;

    /// <summary>A crowd doesn't wait for ever: who reads what to do still has time to do it.</summary>
    public const float BeforeCrowd = 3;

    private const float GoesOn = 0.6f, InVain = 0.6f, Again = 1.6f;

    /// <summary>What belongs to a moment is said as that begins, or not at all: who has done it so often is left alone, and what they only hesitate about is over sooner than that.</summary>
    private const int Known = 2;

    private readonly Dictionary<string, int> done = [];
    private float from, share;
    private int times;
    private bool hasErred;

    /// <summary>It stands there in words now, and goes on standing.</summary>
    public bool IsTold { get; private set; }

    /// <param name="goesOn">It is the next step of what was there before.</param>
    public void Begin(string words, bool goesOn)
    {
        times = done.GetValueOrDefault(words);
        (from, share, IsTold, hasErred) = (Time.Seconds, (goesOn ? GoesOn : 1) * (times > 0 ? Again : 1), false, false);
    }

    public void GetOn() => from = Time.Seconds;

    public void TryInVain() => share = Math.Min(share, InVain);

    /// <summary>It isn't asked for any more. Who has let it pass is told at once the next time.</summary>
    public void End(string words, bool isMissed) => done[words] = isMissed ? -1 : Math.Max(0, done.GetValueOrDefault(words)) + 1;

    /// <param name="isSore">They have just been hit: that helps nobody to think. First they see that, and then they are told.</param>
    /// <param name="isUrgent">Nobody knows that already.</param>
    public void Look(IDeed deed, bool isSore, bool isUrgent)
    {
        if (isSore)
        {
            hasErred = true;
            done.Clear();
        }

        if (FightBubble.Standing is { IsUnread: true })
            from += Time.Delta; // what somebody says may be the riddle: nobody solves it for who still reads
        if (deed.NeedsRed || isSore && !isUrgent)
            return; // red ground speaks for itself, and who is off it has done what these words ask for
        var lets = deed.Lets < Tries ? deed.Lets : Tries * share;
        IsTold |= hasErred || times < 0 || Time.Seconds >= Math.Max(from, deed.DoneAt) + (times >= Known && !isUrgent ? Math.Max(lets, Tries) : lets);
    }
}
