/*
 * Redeems a typed gift code through a web request and tells the outcome as a tip. The button leads
 * to OnExchange, which trims the input and starts the Exchange routine; that one posts the
 * player's session and reads a result code from the reply, where 0 is success.
 */
using System.Collections;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where players redeem gift codes; the gift itself comes from the game server.</summary>
public partial class UIActivationCodePanel : Component
{
    private GUISingleInput code;
    private GUISingleButton exchange;

    protected override void OnCreated()
    {
        code = Object.Find<GUISingleInput>("InputActivationCode");
        exchange = Object.Find<GUISingleButton>("BtnExchange");
        exchange.onClick = OnExchange;
    }

    /// <summary>Who left before an answer came can redeem the next code.</summary>
    protected override void OnEnabled() => exchange.SetState(ButtonState.Normal);

    /// <summary>
    /// The code is escaped because a typed &amp; or space would otherwise break the query. Without
    /// a chosen server the area is 0.
    /// </summary>
    private static string AddressOf(string code) => Global.inserverCodeIp + string.Create(CultureInfo.InvariantCulture,
        $"use-code?cdkey={Uri.EscapeDataString(code)}&playerId={playerData.GetInstance().selfData.playerId}&area={Global.SelectedServer?.areaId ?? 0}");

    private static void Tip(string key) =>
        Control.Tip(FerrowUtil.GetLanguageConfigValue(key));

    private void OnExchange()
    {
        if (code.text.Trim() is { Length: > 0 } typed)
            StartRoutine(Exchange(typed));
        else
            Tip("JHM_ts_001");
    }

    /// <summary>The button waits too: a second request would find the code used.</summary>
    private IEnumerator Exchange(string typed)
    {
        exchange.SetState(ButtonState.Disabled);
        var reply = Web.PostForm(AddressOf(typed), [new("session", AccountService.Session)]);
        yield return reply;
        // Enabled before the outcome is looked at, so that each way out below leaves the button
        // usable.
        exchange.SetState(ButtonState.Normal);
        if (reply.Error != null)
        {
            Log.Warning($"The gift code couldn't be sent: {reply.Error}");
            Tip("TS_xt_jhm_0001");
            yield break;
        }

        // A reply that can't be read as a map gives -1, so it isn't mistaken for the 0 of success.
        var result = AscertainUtil.TryGetInt(Jsontext.ReadeData(reply.Text) as JsonMap, "code", -1);
        if (result == 0)
            Tip("JHM_ts_002");
        else
            ServerErrorCode.ShowServerErrorTip(result);
    }
}
