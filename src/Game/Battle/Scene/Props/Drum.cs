using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Somebody who stands behind the others and drums: to that beat they strike hard and feel little. It ends when the drummer is calm, or when a thing of
/// the place has met the drummer; then all of them are tender for a moment, for a player who steers.
/// </summary>
public sealed class Drum : Component
{
    /// <summary>Rows of monsters who carry one end like this.</summary>
    private const int Carrier = 44;

    private const string Lesson = "DrummerFirst";
    private const long Bold = 306000025;
    private const float Period = 1.2f, Reach = 8, Wide = 1.1f, Above = 0.12f, Bounce = 0.3f, RingSeconds = 0.7f, LookPeriod = 0.3f, InSight = 6;

    /// <summary>How much harder blows are to its beat, plain ones and those of which somebody warns.</summary>
    private const float Plain = 5, Warned = 1.3f;

    private readonly Dictionary<CharacterState, (float Plain, float Warned)> band = [];
    private CharacterState drummer = null!;
    private Monster_AI mind = null!;
    private SceneObject drum = null!, ring = null!;
    private float beatAt;
    private bool isPlaying, isSilent;

    public static void GiveTo(CharacterState unit, Monster_AI mind)
    {
        if (unit.CharData!.id % 100 != Carrier || unit.Object.GetComponent<Drum>() != null)
            return;
        var made = unit.Object.AddComponent<Drum>();
        (made.drummer, made.mind) = (unit, mind);
    }

    /// <summary>Something has hit the drum itself.</summary>
    public static void Silence(CharacterState foe)
    {
        if (foe.GetComponent<Drum>() is { } one)
            one.End();
    }

    protected override void OnStarted()
    {
        drum = Show("drum", ThirdCamera.HeightOf(Object) / Object.LocalScale.Y + Above);
        ring = Show("drum_beat", 0);
        ring.Active = false;
        drummer.OnDead += _ => Calm();
        mind.StartEscape(Object); // the drummer stays, and lets the others fight
        CallEvery(Tell, LookPeriod, LookPeriod);
    }

    protected override void OnFrame()
    {
        if (isSilent)
            return;
        var since = Time.Seconds - beatAt;
        drum.LocalScale = new Vector3(1 + Bounce * MathF.Max(0, 1 - since / RingSeconds));
        ring.Active = since < RingSeconds;
        ring.LocalScale = new Vector3(1 + since / RingSeconds * Wide); // it says who drums, not how far one hears it
        if (since < Period)
            return;
        beatAt = Time.Seconds;
        var others = SceneBaseManager.instance.Alive()?.enemy.Where(other => other != null && other != drummer && !other.isDie && BattleUtil.ReachPos(other.Object.Position, Object.Position, Reach)).ToList() ?? [];
        if (others.Count == 0)
            End();
        else
            Beat(others);
    }

    /// <summary>Whoever takes the body from the pool next doesn't drum.</summary>
    protected override void OnReturnedToPool()
    {
        drum.Alive()?.Destroy();
        ring.Alive()?.Destroy();
        Destroy();
    }

    private SceneObject Show(string model, float high) =>
        new SceneObject(model, Object) { LocalPosition = new Vector3(0, high, 0) }.LookLike(model);

    /// <summary>There is no beat before somebody fights.</summary>
    private void Beat(List<CharacterState> others)
    {
        isPlaying = others.Exists(static other => other.attackTarget != null);
        if (!isPlaying)
        {
            ring.Active = false;
            return;
        }

        FightSounds.Tell("drum", drummer);
        foreach (var other in others)
        {
            if (band.TryAdd(other, other.Force))
                other.Force = (other.Force.Plain * Plain, other.Force.Warned * Warned);
            if (!StoryRules.IsEasedOnAuto)
                other.AddStatesOf(Bold, drummer);
        }
    }

    private void Tell()
    {
        if (!isPlaying || CharacterManager.Steered is not { } hero || !BattleUtil.ReachPos(hero.Object.Position, Object.Position, InSight))
            return;
        CancelCalls(Tell);
        FirstTimes.Remind(Lesson, () => isPlaying);
    }

    private void Calm()
    {
        if (!isSilent)
            FirstTimes.Learn(Lesson);
        End();
    }

    /// <summary>The beat is gone, and with it all that it gave them.</summary>
    private void End()
    {
        if (isSilent)
            return;
        isSilent = true;
        CancelCalls(Tell);
        mind.StartEscape(null);
        ring.Active = false;
        drum.Destroy();
        foreach (var (other, force) in band)
        {
            if (!other.IsStanding())
                continue;
            other.Force = force;
            Rolling.Startle(other);
        }

        band.Clear();
    }
}
