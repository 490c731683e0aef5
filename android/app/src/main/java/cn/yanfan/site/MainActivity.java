package cn.yanfan.site;

import com.getcapacitor.BridgeActivity;

public class MainActivity extends BridgeActivity {}
