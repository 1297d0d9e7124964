using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A guest whose fight is one thing from its beginning to its end: no rounds in between, and no bar that stands still. What the player does right costs him, and the last of it is his end. On auto he fights as he always did there.
/// </summary>
internal abstract class WholeFight(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>What a slip costs, of all health, and so much more each time: who does nothing else loses.</summary>
    private const float EachSlip = 0.1f, Dearer = 0.4f;

    /// <summary>Whoever has already brought him down to what is left for blows still sees his bar go: all together are worth this part of it.</summary>
    private const float Creeps = 0.1f;

    /// <summary>The player has got it wrong so often.</summary>
    protected int Slips { get; private set; }

    public override bool IsFelt => true;

    public override bool IsTrick => !HasLostPatience;

    /// <summary>Whoever has tried auto meanwhile goes on with it.</summary>
    public override bool ComesAgain => !IsDone && !HasLostPatience;

    protected override float Longest => CharacterManager.IsSteered ? LastFelt + LosesPatienceAfter : 0;

    /// <summary>Who has got nowhere for so long isn't kept waiting: he fights as anybody does, to his end.</summary>
    protected virtual float LosesPatienceAfter => 75;

    private float LastFelt => Math.Max(0, Since - (Time.Seconds - Mind.FeltAt));

    private bool HasLostPatience => Since > LastFelt + LosesPatienceAfter;

    /// <summary>So much of his bar is left for the player's own blows, once he has outwitted himself: for so many seconds he is good for nothing.</summary>
    protected virtual float ForBlows => 0;

    /// <summary>Also near the end of his game blows in a dance are worth something: they may take half of that.</summary>
    public override float LeftInDance => ForBlows / 2;

    /// <summary>The player's own blows have brought him there already.</summary>
    protected bool IsWorn => Guest.hpPercent <= ForBlows;

    /// <summary>How he looks then, for how long, and how far he is turned over.</summary>
    protected virtual (string Clip, float Seconds, float Turns) InTheEnd => ("spent", 7, 0);

    /// <summary>That was right: of so many things like it this was one, and all together are worth what health he has.</summary>
    protected void Gain(float left, HUDType number = HUDType.DamagePlayer) => Mind.Feel(Math.Max(Guest.hpPercent * Creeps, Guest.hpPercent - ForBlows) / left, number);

    /// <summary>The same, where each is worth this share of all health.</summary>
    protected void GainShare(float share) => Mind.Feel(Math.Clamp(Guest.hpPercent - ForBlows, 0, share * CharacterState.Vigour), HUDType.DamagePlayer);

    /// <summary>After a right answer he is good for nothing for a while: the player's own blows count in full, and may take so much of his health. What he does goes on afterwards.</summary>
    /// <param name="isFeast">It lasts its time, however hard they strike.</param>
    protected void LieOpen(float seconds, float worth, string looks = "spent", bool isFeast = false) => Mind.LieOpen(looks, seconds, Math.Max(Guest.hpPercent - worth * CharacterState.Vigour, ForBlows), isFeast);

    protected void Slip(CharacterState hero, float costs = EachSlip)
    {
        Hurt(hero, Forfeit(hero, costs));
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(2);
    }

    /// <summary>The same where nothing was red before: what it costs comes down on them a moment later, and they can still get away from that.</summary>
    /// <param name="reachesHim">Not by running at him.</param>
    protected void SlipMarked(CharacterState hero, string? thing = null, float size = 1, Action<bool>? ends = null, bool reachesHim = false)
    {
        Mind.Judge(false);
        ComeBackAt(hero, Forfeit(hero, EachSlip), thing, size, ends, reachesHim: reachesHim);
    }

    /// <summary>It was wrong: that is what it costs.</summary>
    protected float Forfeit(CharacterState hero, float costs) => hero.maxHp * costs * (1 + Dearer * Slips++);

    /// <summary>He has what he longed for, and nobody strikes him for it.</summary>
    protected virtual bool IsContent => false;

    public override void End()
    {
        base.End();
        if (!IsDone || Then != null || CharacterManager.Steered is not { } hero)
        {
            ComeBack();
        }
        else if (ForBlows > 0 && !IsContent)
        {
            Mind.LieLow(InTheEnd.Clip, InTheEnd.Seconds, Vector3.UnitZ, InTheEnd.Turns);
            ComeBack(); // now everybody strikes
        }
        else
        {
            ComeBack();
            Mind.GoContent(hero);
        }
    }
}
