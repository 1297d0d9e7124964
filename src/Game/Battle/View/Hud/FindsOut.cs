using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who likes to find out may, and who is in a hurry is told in time. What passes, hurts or can be lost is told as soon as it can be done. Where the picture waits (<see cref="IDeed.IsPatient"/>) words come once somebody gets nowhere, or has
/// pressed what does nothing there. Who has done the same before, or does it now, is left alone until they hesitate.
/// </summary>
internal sealed class FindsOut
{
    /// <summary>So long one may try; and so long who knows it may think of something else.</summary>
    private const float Tries = 4, Hesitates = 6;

    /// <summary>What stands there is left there until it has been read.</summary>
    private const float Reads = 2;

    /// <summary>Who has done it so often knows it.</summary>
    private const int Known = 2;

    /// <summary>Whoever has come so much nearer to it is on their way.</summary>
    private const float AStep = 0.5f;

    private readonly Dictionary<string, int> done = [];
    private float from, doneAt, far, toldAt;
    private int times;
    private bool isStuck, isPatient;

    /// <summary>It stands there in words now, and goes on standing until they have shown that they know it.</summary>
    public bool IsTold { get; private set; }

    public void Begin(IDeed deed) => (times, from, doneAt, far, isStuck, IsTold) = (done.GetValueOrDefault(deed.Asks!), Time.Seconds, deed.DoneAt, float.MaxValue, false, false);

    /// <summary>They have done a part of it.</summary>
    public void Step()
    {
        GetOn();
        isStuck = false;
        if (isPatient)
            times++;
    }

    public void GetOn() => from = Time.Seconds;

    /// <summary>They don't know it after all.</summary>
    public void TryInVain() => (times, isStuck) = (0, true);

    /// <summary>It isn't asked for any more.</summary>
    public void End(string words, bool isMissed) => done[words] = isMissed ? 0 : times + 1;

    /// <param name="isSore">They have just been hit: first they see that, and then they are told.</param>
    /// <param name="isUrgent">Nobody knows that already.</param>
    public void Look(IDeed deed, bool isSore, bool isUrgent)
    {
        isPatient = deed.IsPatient;
        if (isSore)
        {
            TryInVain();
            done.Clear();
        }

        if (deed.DoneAt > doneAt)
        {
            doneAt = deed.DoneAt;
            Step();
        }

        if (CharacterManager.Steered is { } hero && SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } goal && BattleUtil.Flat(goal.Position - hero.Object.Position).Length() is var left && left < far - AStep)
        {
            far = left;
            GetOn();
        }

        if (IsTold)
            IsTold = !(isPatient && times >= Known && !isStuck && Time.Seconds > toldAt + Reads && Time.Seconds < from + Hesitates);
        else if (!deed.NeedsRed && (!isSore || isUrgent)) // red ground speaks for itself, and who is off it has done what these words ask for
            (IsTold, toldAt) = (isUrgent || isStuck || Time.Seconds >= from + (times >= Known ? Hesitates : isPatient ? Tries : 0), Time.Seconds);
    }
}
