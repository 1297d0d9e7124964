using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He has always asked for a minute, and nobody ever had one. Whoever sits down with him is not alone for long, and after that minute he has all he ever wanted.</summary>
internal sealed class WantsAMinute(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const string Small = "gw_031";

    /// <summary>So many seconds are a minute, and so many small ones come to sit with the two, in a circle that is so wide.</summary>
    private const float Minute = 5, Wide = 2.4f, Height = 0.55f, PopSeconds = 0.35f;
    private const int Come = 9;

    /// <summary>Where one sits, and how near that is near enough.</summary>
    private const float Beside = 1.5f, Near = 1.15f, RingSize = 1.8f;

    private const float WordsSeconds = 1.9f, MovedSeconds = 4, Begins = 0.8f;

    /// <summary>With each of them he wants a little less to fight: so much of his health.</summary>
    private const float Touched = 0.03f;

    private readonly string[] words = TI18N.GetLang("MinuteWords").Split('|');
    private readonly List<SceneObject> company = [];
    private SceneObject ring = null!;
    private float sat;
    private int said;

    public override SceneObject? Beckons => ring;

    public override bool ShowsFace => true;

    public override bool IsFelt => true;

    public override (float Done, int All) Progress => (sat / Minute, 1);

    protected override float Waits => 18;

    protected override bool IsDone => sat >= Minute;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Middle);
        Guest.Object.LookAt(Middle - IntoPicture);
        ring = ShowRing(Middle + HerosSide * Beside, RingSize);
    }

    public override void Play()
    {
        StandBack();
        if (Since < Begins || CharacterManager.Steered is not { isDie: false } hero || !BattleUtil.ReachPos(hero.Object.Position, ring.Position, Near))
            return;
        sat += Time.Delta;
        if (company.Count < Come && sat > Minute * (company.Count + 1) / (Come + 1))
            Join();
        if (said < words.Length - 2 && sat > Minute * said / (words.Length - 2))
            Mind.Speak(words[said++], WordsSeconds);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        ring.Destroy();
        Mind.Move(Middle);
        if (!IsDone || CharacterManager.Steered is not { } hero)
        {
            Leave(0);
            if (CharacterManager.IsSteered)
                Mind.Speak(words[^1], WordsSeconds);
            return;
        }

        Mind.Speak(words[^2], 2 * WordsSeconds);
        Leave(MovedSeconds);
        Mind.GoContent(hero);
    }

    /// <summary>They pop up around the two, those beyond first: nobody sits between the player and them.</summary>
    private void Join()
    {
        var n = company.Count;
        var place = Around(Maths.Bearing(IntoPicture) + (n + 1) / 2 * (n % 2 == 0 ? 27 : -27), Wide);
        var one = Show(Small, place);
        var size = new Vector3(Height / one.GetComponent<ModelRenderer>()!.Model!.Plain.High.Y);
        GrowTween.Begin(one, size * 0.1f, size, PopSeconds);
        one.FaceTo(Middle);
        company.Add(one);
        FightSounds.Tell("bump", Guest);
        CostPlainly(Touched);
    }

    private void Leave(float after) => company.ForEach(one => one.Alive()?.Destroy(after));
}
