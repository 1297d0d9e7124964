using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who knows what to do, or is at it, is left alone; words are for whoever gets nowhere. What passes, hurts or can be lost is told as soon as it can be done, and where the picture waits (<see cref="IDeed.IsPatient"/>) one may try first.
/// Once read they go as soon as the player has done a part of it, and are back after a press in vain, a hit, or a while without a step. Who is only on their way there needs them most as they arrive.
/// Where steps are counted the count never stands there without its words: whoever has done the first one by chance is told what that was, and both stay until it is done.
/// </summary>
internal sealed class FindsOut
{
    /// <summary>So long one may try; and so long who knows it may think of something else.</summary>
    private const float Tries = 2, Hesitates = 5;

    /// <summary>A pink arrow says it, and doesn't stand there for long: whoever hasn't begun so soon is told, and so soon who knows it. Later they would only see words go.</summary>
    private const float Sees = 0.5f, Forgets = 1.2f, TooLate = 1.4f;

    /// <summary>Whoever is off red ground sooner has needed no words.</summary>
    private const float Leaves = 0.45f;

    /// <summary>What is due for a blink only flashes.</summary>
    private const float Stays = 0.12f;

    /// <summary>What stands there is left there until it has been read.</summary>
    internal const float Reads = 2;

    /// <summary>Three words beside a pink arrow are read so fast.</summary>
    private const float Glances = 0.9f;

    /// <summary>Whoever has come so much nearer to it is on their way.</summary>
    private const float AStep = 0.5f;

    /// <summary>What they can do, and what they have ever been told.</summary>
    private readonly HashSet<string> known = [], told = [];

    private string words = "";
    private float since, from, doneAt, far, toldAt;

    /// <summary>It stands there in words now.</summary>
    public bool IsTold { get; private set; }

    /// <summary>They have read it before, and get nowhere.</summary>
    public bool IsStuck { get; private set; }

    public void Begin(IDeed deed) => (words, since, from, doneAt, far, IsStuck, IsTold) = (deed.Asks!, Time.Seconds, Time.Seconds, deed.DoneAt, float.MaxValue, false, false);

    /// <summary>They have done a part of it, or come nearer.</summary>
    public void GetOn()
    {
        (from, IsStuck) = (Time.Seconds, false);
        if (IsTold)
            known.Add(words);
    }

    public void TryInVain() => IsStuck = true;

    /// <summary>They have done it.</summary>
    public void Learn() => known.Add(words);

    /// <summary>It has passed, and they haven't.</summary>
    public void Forget() => known.Remove(words);

    /// <param name="isSore">They have just been hit: first they see that, and then they are told something new. What they have read before is there at once, as they need it most.</param>
    /// <param name="isUrgent">Nobody knows that already.</param>
    /// <param name="isSeen">What stands there can be read just now.</param>
    public void Look(IDeed deed, bool isSore, bool isUrgent, bool isSeen)
    {
        if (isSore)
        {
            TryInVain();
            known.Clear();
        }

        if (deed.DoneAt > doneAt)
        {
            doneAt = deed.DoneAt;
            GetOn();
        }

        if (CharacterManager.Steered is { } hero && SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } goal && BattleUtil.Flat(goal.Position - hero.Object.Position).Length() is var left && left < far - AStep)
            (far, from, IsStuck) = (left, Time.Seconds, false);

        var (isKnown, (done, all)) = (known.Contains(words), deed.Progress);
        IsStuck |= isKnown && Time.Seconds >= from + (deed.IsSigned ? Forgets : Hesitates);
        if (IsTold && !isSeen)
            toldAt = Time.Seconds; // what was cut off is read from its beginning
        else if (IsTold)
            told.Add(words);
        if (IsTold)
            IsTold = all > 0 || !isKnown || IsStuck || Time.Seconds < toldAt + (deed.IsSigned ? Glances : Reads);
        else if ((!isSore || isUrgent || told.Contains(words)) && !(deed.IsSigned && Time.Seconds > since + TooLate))
            (IsTold, toldAt) = (isUrgent || IsStuck || done > 0 || !isKnown && Time.Seconds >= from + (deed.IsSigned ? Sees : deed.IsPatient ? Tries : deed.NeedsRed ? Leaves : Stays), Time.Seconds);
    }
}
