using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Behind her one after the other falls in: first the player's friends, then who belongs to her. Whoever gets in her way is bumped out of it.</summary>
/// <param name="crowd">Who belongs to her, in their order.</param>
internal abstract class Parade(Boss_AI mind, CharacterState guest, BossActNode act, string[] crowd) : Riddle(mind, guest, act)
{
    /// <summary>Who belongs to her is so high, and comes from so far aside, so fast.</summary>
    private const float Height = 0.85f, From = 2.4f, Runs = 5;

    /// <summary>So near one is in her way; it costs so much of what one has left.</summary>
    private const float Bumps = 0.6f, Shove = 0.9f, Costs = 0.1f, BumpSeconds = 1.5f;

    protected const float WordsSeconds = 1.8f, OverGround = 0.05f;
    private const float RingSize = 1.6f;

    /// <summary>From so near, or with a bow from a little further, one pushes somebody. They fall within so long, so far, and lie there.</summary>
    private const float Reach = 2.3f, Shoots = 4, FallSeconds = 0.3f, Flat = 82, LiesSeconds = 2.5f;

    private const float OnHerFace = 0.25f, SheLies = 5;

    private readonly CharacterState[] friends = [.. Friends];
    private float bumpedAt = float.MinValue;
    private int fallen;

    protected List<SceneObject> Line { get; } = [];

    /// <summary>Where whoever plays is wanted.</summary>
    protected SceneObject Ring { get; private set; } = null!;

    protected int All => friends.Length + crowd.Length;

    /// <summary>The key of what she says on her face.</summary>
    protected abstract string Fallen { get; }

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Ring = Show("ring_gold", Middle, RingSize);
        foreach (var friend in friends)
            Rest(friend, true);
    }

    /// <summary>Whoever has had them all fall over has outwitted her; else she marches on alone.</summary>
    public override void End()
    {
        base.End();
        ComeBack();
        Ring.Destroy();
        Mind.Move(Guest.Object.Position);
        if (!IsDone)
        {
            Leave();
            Boast("ParadeAlone", WordsSeconds);
            return;
        }

        Rolling.Dust(Guest.Object.Position);
        Say(Fallen, 2 * WordsSeconds);
        Mind.Outwit("outwitted", SheLies, Guest.Object.Forward, OnHerFace);
        Mind.AfterRest(Leave);
    }

    /// <summary>The next one, who is wanted there.</summary>
    protected void Join(Vector3 place)
    {
        FightSounds.Tell("gear-band", Guest);
        if (Line.Count < friends.Length)
        {
            Line.Add(friends[Line.Count].Object);
            return;
        }

        var off = BattleUtil.Flat(place - Middle);
        var one = Show(crowd[Line.Count - friends.Length], place + (off.Length() > 0.1f ? Vector3.Normalize(off) : IntoPicture) * From);
        var body = one.GetComponent<ModelRenderer>()!;
        one.LocalScale = new Vector3(Height / body.Model!.Plain.High.Y);
        body.Play("run");
        Line.Add(one);
    }

    protected void Send(int n, Vector3 place, Vector3 looksAt)
    {
        var one = Line[n];
        var way = BattleUtil.Flat(place - one.Position);
        if (way.Length() is > 0.02f and var far)
        {
            if (FriendAt(n) is { } friend)
                Take(friend, place);
            else
                one.Position += way * Math.Min(1, Runs * Time.Delta / far);
        }

        if (Between(looksAt, one.Position) > 0.1f)
            one.LookAt(looksAt with { Y = one.Position.Y });
    }

    /// <summary>A hero runs there, whatever they wanted.</summary>
    protected static void Take(CharacterState hero, Vector3 place)
    {
        var way = BattleUtil.Flat(place - hero.Object.Position);
        if (way.Length() is not (> 0.02f and var far))
            return;
        hero.pm!.FastMove(way * Math.Min(1, Runs * Time.Delta / far), false);
        if (hero.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("run");
    }

    protected CharacterState? FriendAt(int n) => n < friends.Length ? friends[n] : null;

    protected void Stand()
    {
        foreach (var one in Line.Skip(friends.Length))
            one.GetComponent<ModelRenderer>().Alive()?.Play("idle");
    }

    protected void BumpInto(CharacterState hero)
    {
        var way = BattleUtil.Flat(hero.Object.Position - Guest.Object.Position);
        if (Time.Seconds < bumpedAt + BumpSeconds || way.Length() > Bumps || Vector3.Dot(way, Guest.Object.Forward) < 0)
            return;
        if (bumpedAt == float.MinValue)
            Say("ParadeBump", WordsSeconds);
        bumpedAt = Time.Seconds;
        hero.pm!.FastMove(Vector3.Normalize(way + Guest.Object.Forward * 0.01f) * Shove, false);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
    }

    protected bool IsNear(int n) => CharacterManager.Steered is { } hero && Between(hero.Object.Position, Line[n].Position) < (hero.IsShooter ? Shoots : Reach);

    /// <summary>Somebody falls the way they look, like a domino.</summary>
    /// <param name="since">For so long; before that they stand.</param>
    /// <param name="nth">How many fall before them.</param>
    protected void Topple(int n, Vector3 ahead, float since, int nth)
    {
        if (since <= 0)
            return;
        var friend = FriendAt(n);
        if (nth >= fallen)
        {
            fallen++;
            FightSounds.Tell("bump", Guest);
            ThirdCamera.instance.Alive()?.DoShake(1);
            if (friend != null)
                Toppled.Begin(friend, ahead, LiesSeconds);
        }

        var gone = Math.Min(1, since / FallSeconds);
        if (friend == null)
            Line[n].Rotation = Maths.Turn(Flat * gone * gone, Vector3.Cross(Vector3.UnitY, ahead)) * Maths.LookRotation(ahead, Vector3.UnitY);
    }

    /// <summary>Who belongs to her goes home.</summary>
    private void Leave()
    {
        foreach (var one in Line.Skip(friends.Length))
            one.Alive()?.Destroy();
    }
}
