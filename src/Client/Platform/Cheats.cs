/*
 * Draws developer menu entries that change the speed of time and raise errors on purpose. The
 * methods marked CheatGUI draw with ImGui and act in the same call when a button is pressed, so
 * they keep no state of their own.
 */
using Fieldmark.Client.Errors;
using Fieldmark.Client.Kit.Cheats;
using Grpc.Core;
using ImGuiNET;

namespace Fieldmark.Client.Platform;

/// <summary>The entries that belong to the game as a whole.</summary>
public static class Cheats
{
    const string ReportingTest = "The client error reporting wanted to be tested!";

    [CheatGUI("Time")]
    static void TimeGUI(Runtime runtime)
    {
        // The slider moves the exponent, so slow and fast get equal room: -2 is 0.01x, 0 is 1x and
        // 2 is 100x.
        var power = MathF.Log10(runtime.Time.Scale);
        if (ImGui.Button("1x"))
            runtime.Time.Scale = 1;
        ImGui.SameLine();
        ImGui.SetNextItemWidth(-1);
        // The text shows the scale instead of the exponent. The scale is written only when the
        // slider was moved.
        if (ImGui.SliderFloat("##scale", ref power, -2, 2, $"{runtime.Time.Scale:0.##}x"))
            runtime.Time.Scale = MathF.Pow(10, power);
    }

    [CheatGUI("Simulate Error")]
    static void SimulateErrorGUI(IErrorService errorService, ErrorCodeMapping errorCodeMapping)
    {
        // No row has this code, nor ever will.
        if (WideButton("Unknown Error"))
            errorService.ReportException(new RequestException("") { ErrorCode = "okearngfpiasehrfig" });
        foreach (var info in errorCodeMapping.ErrorInfoList)
            if (WideButton(info.ErrorCode))
                errorService.ReportException(new RequestException("") { ErrorCode = info.ErrorCode });
    }

    [CheatGUI("Client Error Reporting")]
    static void ClientErrorReporting(IErrorService errorService, IGameLogger logger)
    {
        if (WideButton("Generate Test Error"))
            errorService.ReportException(new ClientException("test_exception", ReportingTest));
        // Goes to the logger directly, past the error service that the button above uses.
        if (WideButton("Send Test Error"))
            logger.Exception(
                new RequestException(ReportingTest) { ResponseStatus = StatusCode.Unknown, ErrorCode = "ClientErrorReportingTestError" });
    }

    public static bool WideButton(string label) => ImGui.Button(label, new Vector2(-1, 0));
}
